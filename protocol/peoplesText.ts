import { z } from "zod";

/** Signs that nobody sees, some of which turn the text around them. */
const unseen =
	/(?!\n)[\p{Cc}\p{Cs}\p{Co}\p{Cn}\u2028\u2029\u202A-\u202E\u2066-\u2069\uFFF9-\uFFFB]/u;

/** Signs that take room at most: nobody could tell what has such a name. */
const blank = /^[\s\p{Cf}\p{M}\u115F\u1160\u2800\u3164\uFFA0]+$/u;

/** Words of somebody's that others see: in any language, and nothing but words. */
export const peoplesText = (longest: number) =>
	z
		.string()
		.trim()
		.max(longest)
		.refine((text) => !unseen.test(text) && !blank.test(text));

/** The same words without such signs, which come along with what is pasted. */
export const withoutUnseen = (text: string) =>
	text.replace(new RegExp(unseen, "gu"), " ");
