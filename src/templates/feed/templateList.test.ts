/*
 * Follows one remembered list through its life: reused while it has the template asked for,
 * replaced when it lacks it, shown while it is refreshed, and read anew for another account. The
 * mocked server answers with whatever the variable "given" holds at the time of the call.
 */
import { expect, test, vi } from "vitest";
import { currentAccount } from "../../backend/account/account.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { knownList, newList, openList } from "./templateList.ts";

vi.mock("../../backend/callCloudFunction.ts", () => ({
	callCloudFunction: vi.fn(),
}));
vi.mock("../../ui/process/processUi.ts", () => ({}));

test("news of a template find it in a list that was read before it came, and never in somebody else's", async () => {
	let given = ["a"];
	vi.mocked(callCloudFunction).mockImplementation((async () => ({
		templates: given.map((id) => ({ id })),
		ids: given,
	})) as never);
	const idsOf = async (list: ReturnType<typeof newList>) => {
		await vi.waitFor(() => expect(list.state.value.hasMore).toBe(false));
		return list.state.value.templates.map(({ id }) => id);
	};
	const seen = newList("given");
	expect(await idsOf(seen)).toEqual(["a"]);
	// The same object, not an equal one: what shows the list and what opens a template from it
	// share its state.
	expect(openList("given", "a")).toBe(seen);

	given = ["b", "a"];
	expect(await idsOf(openList("given", "b"))).toEqual(["b", "a"]);

	given = ["d"];
	// The old two are there at once while the refresh runs. hasMore is false all along, so
	// isLoading tells when the news is in.
	const again = knownList("given");
	expect(again.state.value.templates).toHaveLength(2);
	await vi.waitFor(() => expect(again.state.value.isLoading).toBe(false));
	expect(await idsOf(again)).toEqual(["d"]);

	given = ["c"];
	currentAccount.value = { id: "bob" } as typeof currentAccount.value;
	expect(await idsOf(openList("given", "a"))).toEqual(["c"]);
});
