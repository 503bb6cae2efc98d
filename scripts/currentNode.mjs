// Run after each installation of packages, and by what starts from a bare clone.
import { spawnSync } from "node:child_process";
import {
	existsSync,
	mkdirSync,
	mkdtempSync,
	renameSync,
	rmSync,
	symlinkSync,
} from "node:fs";
import { homedir } from "node:os";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";

const root = dirname(dirname(fileURLToPath(import.meta.url)));

/** The release that stands in for an older one: in long-term support. */
const release = "24";

function isCurrent() {
	const [major, minor] = process.versions.node.split(".").map(Number);
	return major > 22 || (major === 22 && minor >= 18);
}

/** Node's own program for this machine, from the package that ships it. */
function fetchNode() {
	const { platform, arch } = process;
	const caches = process.env.XDG_CACHE_HOME || join(homedir(), ".cache");
	const kept = join(caches, "klipora", `node-${release}-${platform}-${arch}`);
	const name = `node${platform === "darwin" && arch === "arm64" ? "-bin" : ""}-${platform}-${arch}`;
	const program = join("node_modules", name, "bin", "node");
	if (!existsSync(join(kept, program))) {
		console.log(`Fetching Node ${release}, since this is ${process.version} …`);
		mkdirSync(dirname(kept), { recursive: true });
		const fresh = mkdtempSync(`${kept}-`);
		const { status } = spawnSync(
			"npm",
			`install --prefix ${fresh} --no-audit --no-fund --silent ${name}@${release}`.split(
				" ",
			),
			{ cwd: fresh, stdio: "inherit" },
		);
		if (status !== 0) {
			rmSync(fresh, { recursive: true });
			console.error("Klipora needs Node 22.18 or newer: please install it.");
			process.exit(1);
		}
		try {
			renameSync(fresh, kept);
		} catch {
			// Another run was quicker.
			rmSync(fresh, { recursive: true });
		}
	}
	return join(kept, program);
}

const link = join(root, "node_modules", ".bin", "node");

/**
 * Where this Node is too old, a current one takes its place for all that npm and
 * npx run in this project: they look into this folder first.
 */
export function ensureCurrentNode() {
	if (isCurrent() || existsSync(link)) return;
	const program = fetchNode();
	mkdirSync(dirname(link), { recursive: true });
	rmSync(link, { force: true });
	symlinkSync(program, link);
}

/** Lets a current one run this program from its beginning, where that was started by hand with an older one. */
export function goOnWithCurrentNode() {
	if (isCurrent()) return;
	ensureCurrentNode();
	const { status } = spawnSync(link, process.argv.slice(1), {
		stdio: "inherit",
	});
	process.exit(status ?? 1);
}

if (process.argv[1] === fileURLToPath(import.meta.url)) ensureCurrentNode();
