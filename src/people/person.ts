import { useEffect } from "react";
import type { Person } from "../../protocol/people.ts";
import { watchDocument } from "../backend/liveDocuments.ts";
import { ValueNotifier } from "../platform/notifier.ts";
import { useValue } from "../ui/useNotifier.ts";

/** What was told of people last, by the ids of their accounts; null for those who are gone. */
const known = new Map<string, ValueNotifier<Person | null | undefined>>();

export function knownPerson(
	id: string,
): ValueNotifier<Person | null | undefined> {
	const found = known.get(id) ?? new ValueNotifier(undefined);
	known.set(id, found);
	return found;
}

/** Somebody as they are now, live; nothing until that is known. */
export function usePerson(id: string): Person | null | undefined {
	useEffect(
		() =>
			watchDocument(`people/${id}`, (person) => {
				knownPerson(id).value = person;
			}),
		[id],
	);
	return useValue(knownPerson(id));
}
