import { currentAccount } from "../../backend/account/account.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { runtimeStore } from "../../platform/preferences/stores.ts";

const key = "awaitedTemplates";

/** Those that the user has given to everybody on this phone and has not heard of since, each with its account. */
const awaited = () => runtimeStore.getMapPreference(key) ?? {};

export const isAnswerAwaited = (): boolean =>
	Object.values(awaited()).includes(currentAccount.value?.id);

export function awaitAnswer(tid: string): void {
	runtimeStore
		.setMapEntry(key, tid, currentAccount.value?.id)
		.catch((error) => logWarning("An answer will go unnoticed", error));
}

/** The user knows the answer now. */
export const noteAnswered = (tid: string): Promise<void> =>
	runtimeStore.setMapEntry(key, tid, undefined);

/** Of the user's templates one that everybody sees now, or nobody ever will. */
export async function findAnswered() {
	const account = currentAccount.value?.id;
	const own = Object.keys(awaited()).filter(
		(tid) => awaited()[tid] === account,
	);
	if (!own.length) return undefined;
	const { templates } = await callCloudFunction("template_mine", {
		list: "given",
	});
	for (const tid of own) {
		const template = templates.find(({ id }) => id === tid);
		if (!template) await noteAnswered(tid);
		else if (template.status !== "pending") return template;
	}
	return undefined;
}
