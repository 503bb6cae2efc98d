const keys = new Map<string, string>();

/** What opens templates that only the operator may see yet, by their ids. */
export const operatorsKeys: ReadonlyMap<string, string> = keys;

/** From now on the template can be read here. */
export function noteOperatorsKey(tid: string, key: string): void {
	keys.set(tid, key);
}
