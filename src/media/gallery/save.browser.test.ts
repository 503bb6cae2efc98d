import { afterEach, beforeEach, expect, test, vi } from "vitest";
import {
	listLocalFiles,
	loadLocalFiles,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../platform/files/localFolders.ts";
import { loadPreferences } from "../../platform/preferences/preferenceTable.ts";
import {
	createProjectFolder,
	renameProject,
} from "../../project/folders/projectFolders.ts";
import { layers } from "../../ui/overlay/layerStack.ts";
import { currentToast } from "../../ui/overlay/toasts.ts";
import { saveResultToDevice } from "./saveResultToDevice.ts";
import { shareMediaFile } from "./shareMediaFile.ts";

let film: string;

beforeEach(async () => {
	await loadLocalFiles();
	await loadPreferences();
	const folder = await createProjectFolder({ feature: "videoEdit" });
	await renameProject(folder, "Sun/Sea 🏖");
	film = `${folder}proc/export_final.mp4`;
	await writeLocalFile(film, "the film");
});

afterEach(async () => {
	vi.unstubAllGlobals();
	vi.restoreAllMocks();
	await deleteLocalFolder("projects");
});

const toast = async () => {
	await expect.poll(() => currentToast.value).toBeDefined();
	const { text, kind, close } = currentToast.value ?? {};
	close?.();
	return [kind, text];
};

const chosenFile = async () =>
	(await navigator.storage.getDirectory()).getFileHandle("chosen.mp4", {
		create: true,
	});

test("a film is saved under its project's name, and kept in the app once", async () => {
	const picker = vi.fn(chosenFile);
	vi.stubGlobal("showSaveFilePicker", picker);
	expect(await saveResultToDevice("videoEdit", film)).toBe(true);
	expect(picker).toHaveBeenCalledWith({ suggestedName: "Sun_Sea 🏖.mp4" });
	expect(await (await (await chosenFile()).getFile()).text()).toBe("the film");
	expect(await toast()).toEqual(["success", "Video saved."]);
	await saveResultToDevice("videoEdit", film);
	await toast();
	expect(listLocalFiles("projects/videoEdit/")).toHaveLength(1);
});

test.each([
	["without a choice of place", undefined],
	[
		"where the browser has no window for it",
		() => Promise.reject(new DOMException("", "AbortError")),
	],
])("%s, the film goes to the downloads", async (_, picker) => {
	vi.stubGlobal("showSaveFilePicker", picker);
	let download: HTMLAnchorElement | undefined;
	vi.spyOn(HTMLAnchorElement.prototype, "click").mockImplementation(function (
		this: HTMLAnchorElement,
	) {
		download = this;
	});
	expect(await saveResultToDevice("videoEdit", film)).toBe(true);
	expect(download?.download).toBe("Sun_Sea 🏖.mp4");
	const file = await fetch(download?.href ?? "");
	expect(await file.text()).toBe("the film");
	expect(await toast()).toEqual(["success", "Saving to your downloads."]);
});

test("from an iPhone's home screen, the film goes where the user says", async () => {
	const share = vi.fn<Navigator["share"]>(async () => {});
	const { storage, locks } = navigator;
	vi.stubGlobal("navigator", { storage, locks, standalone: true, share });
	expect(await saveResultToDevice("videoEdit", film)).toBe(true);
	const [file] = share.mock.calls[0]?.[0]?.files ?? [];
	expect(await file?.text()).toBe("the film");
	expect(currentToast.value).toBeUndefined();

	share.mockRejectedValue(new DOMException("", "AbortError"));
	expect(await saveResultToDevice("videoEdit", film)).toBe(false);
	expect(await toast()).toEqual(["error", "Nothing was saved."]);
});

test("a save that the user cancels or that fails says so, and leaves nothing", async () => {
	const now = vi.spyOn(performance, "now");
	vi.stubGlobal("showSaveFilePicker", async () => {
		now.mockReturnValue(performance.now() + 1000);
		throw new DOMException("", "AbortError");
	});
	expect(await saveResultToDevice("videoEdit", film)).toBe(false);
	now.mockRestore();
	expect(await toast()).toEqual(["error", "Nothing was saved."]);

	const remove = vi.fn(async () => {});
	vi.stubGlobal("showSaveFilePicker", async () => ({
		getFile: async () => new File([], "new.mp4"),
		remove,
		createWritable: async () =>
			new WritableStream({
				write: () =>
					Promise.reject(new DOMException("No room", "QuotaExceededError")),
			}),
	}));
	expect(await saveResultToDevice("videoEdit", film)).toBe(false);
	expect((await toast())[1]).toContain("no space left");
	expect(remove).toHaveBeenCalled();
	expect(listLocalFiles("projects/videoEdit/")).toEqual([]);
});

test("sharing hands over the file; only a failure is told, not a change of mind", async () => {
	const share = vi.fn<Navigator["share"]>(async () => {});
	vi.stubGlobal("navigator", { share });
	expect(await shareMediaFile(film)).toBe(true);
	const [file] = share.mock.calls[0]?.[0]?.files ?? [];
	expect([file?.name, file?.type]).toEqual(["Sun_Sea 🏖.mp4", "video/mp4"]);

	share.mockRejectedValue(new DOMException("", "AbortError"));
	expect(await shareMediaFile(film)).toBe(false);
	expect(currentToast.value).toBeUndefined();

	// Its preparation took longer than a tap counts.
	const { storage, locks } = navigator;
	const late = { storage, locks, share, userActivation: { isActive: false } };
	vi.stubGlobal("navigator", late);
	share.mockReset();
	const isShared = shareMediaFile(film);
	const question = await vi.waitUntil(() => layers.top);
	expect(share).not.toHaveBeenCalled();
	question.close(true);
	expect(await isShared).toBe(true);
	expect(share).toHaveBeenCalledOnce();

	vi.stubGlobal("navigator", { storage, locks, share });
	share.mockRejectedValue(new DOMException("Too large", "NotAllowedError"));
	expect(await shareMediaFile(film)).toBe(false);
	expect((await toast())[1]).toContain("Save it first");
});
