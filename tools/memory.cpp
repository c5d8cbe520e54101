// Part of every program that isn't built with sanitizers. Small pages: large ones make the start half a second faster, but virtual
// machines take them away and give them back twice a second, and each time a frame takes 30 to 100 ms.
extern "C" {
const char* malloc_conf = "thp:never";
}
