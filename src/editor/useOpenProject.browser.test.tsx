import { createRoot } from "react-dom/client";
import { expect, test } from "vitest";
import { appStrings } from "../l10n/appStrings.ts";
import { ValueNotifier } from "../platform/notifier.ts";
import { lockProject } from "../project/projectLock.ts";
import type { Layer } from "../ui/overlay/layerStack.ts";
import { currentToast } from "../ui/overlay/toasts.ts";
import { LayerContext } from "../ui/overlay/useLayer.ts";
import { type ProjectSession, useOpenProject } from "./useOpenProject.ts";

interface EditorProps {
	open: (folder: string) => Promise<ProjectSession>;
}

function Editor({ open }: EditorProps) {
	const { session } = useOpenProject("projects/5/", open);
	return session && <p>open</p>;
}

const host = document.body.appendChild(document.createElement("div"));

/** Looks into the project until it is unmounted. */
function visit(open: EditorProps["open"]) {
	const root = createRoot(host);
	root.render(
		<LayerContext value={{} as Layer}>
			<Editor open={open} />
		</LayerContext>,
	);
	return root;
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
			saveError: new ValueNotifier<unknown>(undefined),
			close: async () => {
				events.push(`${editor} closes`);
				unlock();
			},
		};
	};
	const first = visit(open);
	await expect.poll(() => events).toEqual(["1 opens"]);
	first.unmount();
	const second = visit(open);
	begin();
	await expect.poll(() => host.textContent).toBe("open");
	expect(events).toEqual([
		...["1 opens", "1 is open", "1 closes"],
		...["2 opens", "2 is open"],
	]);
	second.unmount();
});

test("who leaves right after an edit hears that there was no room for it", async () => {
	const saveError = new ValueNotifier<unknown>(undefined);
	const close = async () => {
		saveError.value = new DOMException("", "QuotaExceededError");
	};
	const editor = visit(async () => ({ saveError, close }));
	await expect.poll(() => host.textContent).toBe("open");
	editor.unmount();
	await expect
		.poll(() => currentToast.value?.text)
		.toBe(appStrings.editsNotStored);
});
