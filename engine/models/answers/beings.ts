/*
 * Sorts found things by the number of their kind.
 */
import { type NamedThing, person } from "./findThings.ts";

/** Where vehicles and animals are among the kinds. */
const [vehicles, animals] = [
	[1, 8],
	[14, 23],
] as const;

export const isBeing = (thing: Pick<NamedThing, "kind">) =>
	thing.kind === person || isAmong(animals, thing);
export const isVehicle = (thing: Pick<NamedThing, "kind">) =>
	isAmong(vehicles, thing);

/**
 * Both ends belong to the range: 8 is still a vehicle, 9 is not.
 */
const isAmong = (
	[first, last]: readonly [number, number],
	{ kind }: Pick<NamedThing, "kind">,
) => kind >= first && kind <= last;
