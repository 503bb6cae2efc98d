/*
 * Checks hideSecrets on pairs of a text and what must be left of it.
 */
import { expect, test } from "vitest";
import { hideSecrets } from "./hideSecrets.ts";

// An unquoted value runs up to a space, quote, & or #, so the comma after "abc123" goes with it.
// The last row holds near misses that must stay unchanged.
test.each([
	[
		"Opened https://a.b/?from=mail&oobCode=x1y2&mode=signIn#access_token=abc",
		"Opened https://a.b/?from=mail&oobCode=•••&mode=signIn#access_token=•••",
	],
	[
		'{"cancelKey":"k\\"1","jobId":"7","password" : "p w"}',
		'{"cancelKey":"•••","jobId":"7","password" : "•••"}',
	],
	["authorization: Bearer a.b-c==", "authorization: Bearer •••"],
	["refused: token=abc123, tries=2", "refused: token=••• tries=2"],
	["got eyJhbGciOi.eyJzdWIi.s-1 back", "got ••• back"],
	[
		"https://updates.push.services.mozilla.com/wpush/v2/gAAA",
		"https://updates.push.services.mozilla.com/•••",
	],
	["Key frames: 3, code 404, a?b=1", "Key frames: 3, code 404, a?b=1"],
])("%s", (text, shown) => {
	expect(hideSecrets(text)).toBe(shown);
});
