import { execFileSync } from "node:child_process";
import { existsSync, mkdirSync } from "node:fs";

const cache = `${import.meta.dirname}/../../.cache/sounds`;

const versions = { "supersonic-scsynth-samples": "0.84.2", uisfx: "0.4.0" };

/** The folder of a package of free sounds; it is fetched once and not a part of the app. */
export function unpacked(name) {
	const folder = `${cache}/${name}`;
	if (!existsSync(folder)) {
		mkdirSync(folder, { recursive: true });
		const pack = ["pack", `${name}@${versions[name]}`, "--silent"];
		const file = execFileSync("npm", pack, { cwd: cache }).toString().trim();
		execFileSync("tar", ["xzf", file, "-C", name], { cwd: cache });
	}
	return `${folder}/package`;
}
