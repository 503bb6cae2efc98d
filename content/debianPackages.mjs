import { execFileSync } from "node:child_process";
import { mkdtempSync, readdirSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";

/** Fetches packages and lays out their files in a new folder, which the caller removes. */
export function unpackDebianPackages(names) {
	const folder = mkdtempSync(join(tmpdir(), "packages-"));
	execFileSync("apt-get", ["download", ...names], { cwd: folder });
	for (const file of readdirSync(folder))
		execFileSync("dpkg-deb", ["-x", file, "."], { cwd: folder });
	return folder;
}
