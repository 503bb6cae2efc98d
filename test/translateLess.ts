/** For programs that are used for seconds: it doesn't pay to translate them a second time so soon. */
export const translateLess = "--wasm-tiering-budget=200000000";
