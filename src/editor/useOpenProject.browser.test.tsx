import { createRoot } from "react-dom/client";
import { expect, test } from "vitest";
import { lockProject } from "../project/projectLock.ts";
import type { Layer } from "../ui/overlay/layerStack.ts";
import { LayerContext } from "../ui/overlay/useLayer.ts";
import { useOpenProject } from "./useOpenProject.ts";

interface EditorProps {
	open: (folder: string) => Promise<{ close: () => void }>;
}

function Editor({ open }: EditorProps) {
	const { session } = useOpenProject("projects/5/", open);
	return session && <p>open</p>;
}

test("who leaves a project before it is open, and comes back, finds it free", async () => {
	const events: string[] = [];
	let begin = () => {};
	const mayBegin = new Promise<void>((resolve) => {
		begin = resolve;
	});
	let editors = 0;
	const open = async (folder: string) => {
		const editor = ++editors;
		events.push(`${editor} opens`);
		await mayBegin;
		const unlock = await lockProject(folder);
		events.push(`${editor} is open`);
		return {
			close: () => {
				events.push(`${editor} closes`);
				unlock();
			},
		};
	};
	const host = document.body.appendChild(document.createElement("div"));
	const visit = () => {
		const root = createRoot(host);
		root.render(
			<LayerContext value={{} as Layer}>
				<Editor open={open} />
			</LayerContext>,
		);
		return root;
	};
	const first = visit();
	await expect.poll(() => events).toEqual(["1 opens"]);
	first.unmount();
	const second = visit();
	begin();
	await expect.poll(() => host.textContent).toBe("open");
	expect(events).toEqual([
		...["1 opens", "1 is open", "1 closes"],
		...["2 opens", "2 is open"],
	]);
	second.unmount();
});
