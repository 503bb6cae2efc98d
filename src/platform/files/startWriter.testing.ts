/** Another page or another worker of this app, as a second tab would be. */
export function startWriter(
	kind: "page" | "worker",
	options: Record<string, string>,
) {
	const url = new URL("./fileWriter.testing.ts", import.meta.url);
	for (const [name, value] of Object.entries(options))
		url.searchParams.set(name, value);
	if (kind === "worker") {
		const worker = new Worker(url, { type: "module" });
		return {
			listen: (listener: (data: unknown) => void) => {
				worker.onmessage = ({ data }) => listener(data);
			},
			end: () => worker.terminate(),
		};
	}
	const frame = document.createElement("iframe");
	frame.srcdoc = `<script type="module" src="${url}"></script>`;
	document.body.append(frame);
	return {
		listen: (listener: (data: unknown) => void) => {
			addEventListener("message", ({ data, source }) => {
				if (source === frame.contentWindow) listener(data);
			});
		},
		end: () => frame.remove(),
	};
}
