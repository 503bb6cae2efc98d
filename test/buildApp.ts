import { execFileSync } from "node:child_process";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { TestProject } from "vitest/node";

declare module "vitest" {
	interface ProvidedContext {
		/** The folder of the app as users get it. */
		builtApp: string;
	}
}

/** Builds the app once for all tests that drive it; removes it after them. */
export default function buildApp({ provide }: TestProject): () => void {
	const folder = mkdtempSync(join(tmpdir(), "klipora-built-"));
	execFileSync(
		"npx",
		`vite build --outDir ${folder} --logLevel error --bypass-lock`.split(" "),
		{ stdio: "inherit", env: { ...process.env, NODE_ENV: "production" } },
	);
	provide("builtApp", folder);
	return () => rmSync(folder, { recursive: true });
}
