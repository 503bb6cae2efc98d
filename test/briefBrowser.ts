import type { LaunchOptions } from "playwright";
import { findWindowlessChromium } from "../scripts/chromium.mjs";

/** A browser that is used for seconds: it doesn't pay to translate programs a second time so soon. */
export const briefBrowser: LaunchOptions = {
	executablePath: findWindowlessChromium(),
	args: ["--js-flags=--wasm-tiering-budget=100000000"],
};
