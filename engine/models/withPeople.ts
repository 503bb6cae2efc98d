import { boxBlur } from "../mask/boxBlur.ts";
import type { RoughMask } from "../mask/refineMask.ts";
import { stretch } from "../mask/stretch.ts";

/** So much of what looks like people has to stand out for being believed. */
const leastAgreement = 0.75;
/** Where people are less likely than this, they may be furniture. */
const leastCertainty = 0.6;
/** What stands out less than this may belong to what is behind. */
const doubtful = 0.75;
/** So far around people there is hair, in the model's pixels. */
const fringe = 4;

/**
 * The first model overlooks legs and arms at times; the other one knows that people have them.
 * Where the first one is in two minds, such as about a flag beside somebody, it knows better, too.
 */
export function withPeople(subject: RoughMask, people: RoughMask): RoughMask {
	const shares = stretch(people.shares, people, subject);
	if (shared(shares, subject.shares) < leastAgreement * sum(shares))
		return subject;
	const sure = subject.shares.map((share) => (share > doubtful ? 1 : 0));
	const near = boxBlur(sure, subject.width, subject.height, fringe);
	for (const [at, share] of shares.entries()) {
		const isNear = (near[at] as number) > 0.001;
		const seen = isNear ? (subject.shares[at] as number) : 0;
		shares[at] = Math.max(seen, certain(share));
	}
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
