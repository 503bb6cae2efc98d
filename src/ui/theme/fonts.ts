// These name the files; a browser fetches one when a page shows a letter of
// it. Lexend draws Latin letters only, so Noto has Greek, Cyrillic, Arabic,
// Hebrew, Devanagari and Thai. Chinese, Japanese and Korean come from the
// device, which has them at once.
import "@fontsource-variable/lexend/wght.css";
import "@fontsource-variable/noto-sans/wght.css";
import "@fontsource-variable/noto-sans-arabic/wght.css";
import "@fontsource-variable/noto-sans-hebrew/wght.css";
import "@fontsource-variable/noto-sans-devanagari/wght.css";
import "@fontsource-variable/noto-sans-thai/wght.css";
