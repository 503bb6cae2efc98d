import type { RoughMask } from "../mask/refineMask.ts";
import { stretch } from "../mask/stretch.ts";

/** So much of what looks like people has to stand out for being believed. */
const leastAgreement = 0.75;
/** Where people are less likely than this, they may be furniture. */
const leastCertainty = 0.6;

/** The first model overlooks legs and arms at times; the other one knows that people have them. */
export function withPeople(subject: RoughMask, people: RoughMask): RoughMask {
	const shares = stretch(people.shares, people, subject);
	if (shared(shares, subject.shares) < leastAgreement * sum(shares))
		return subject;
	for (const [at, share] of shares.entries())
		shares[at] = Math.max(subject.shares[at] as number, certain(share));
	return { ...subject, shares };
}

/** Whether people are all that the picture is about. */
export function areSubject(people: RoughMask, subject: RoughMask): boolean {
	const shares = stretch(people.shares, people, subject);
	const agreed = shared(shares, subject.shares);
	return (
		agreed > leastAgreement * sum(shares) &&
		agreed > leastAgreement * sum(subject.shares)
	);
}

/** What is left of a likeness to people when furniture no longer counts. */
export const certain = (share: number) =>
	Math.max(0, (share - leastCertainty) / (1 - leastCertainty));

export const sum = (shares: Float32Array) =>
	shares.reduce((all, share) => all + share, 0);

const shared = (one: Float32Array, other: Float32Array) =>
	one.reduce((all, share, at) => all + Math.min(share, other[at] as number), 0);
