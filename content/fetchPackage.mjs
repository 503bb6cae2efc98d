import { execFileSync } from "node:child_process";
import { mkdtempSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";

/**
 * Fetches a package of which content is made once, so that not every install has to.
 * Gives its folder.
 */
export function fetchPackage(name) {
	const folder = mkdtempSync(join(tmpdir(), "package-"));
	const archive = execFileSync("npm", ["pack", "--silent", name], {
		cwd: folder,
		encoding: "utf8",
	}).trim();
	execFileSync("tar", ["xzf", archive], { cwd: folder });
	return join(folder, "package");
}
