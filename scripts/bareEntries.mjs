/**
 * Keeps what a worker's pieces share out of its entry: Safari runs an entry once more for a
 * piece that imports it.
 */
export function bareEntries() {
	return {
		name: "bare-entries",
		options: (options) => ({ ...options, preserveEntrySignatures: "strict" }),
		generateBundle(_, files) {
			for (const { imports = [], fileName } of Object.values(files))
				if (imports.some((name) => files[name]?.isEntry))
					this.error(`${fileName} imports the entry of its worker.`);
		},
	};
}
