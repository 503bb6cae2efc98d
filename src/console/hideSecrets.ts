const hidden = "•••";

const secretNames =
	"[\\w-]*(?:code|token|key|secret|password|signature|credential|cookie|session)[\\w-]*";

const parameter = new RegExp(
	`((?:^|[\\s?&#;,(])${secretNames}=)[^&#\\s"']+`,
	"gi",
);
const field = new RegExp(
	`("${secretNames}"\\s*:\\s*)"(?:[^"\\\\]|\\\\.)*"`,
	"gi",
);
const bearer = /\b(Bearer|Basic) [\w.~+/=-]+/gi;
/** Signed tokens, whoever wrote them down. */
const signed = /\beyJ[\w-]+\.[\w-]+\.[\w-]*/g;
/** By which anybody could send notices to a phone. */
const pushAddress =
	/(https:\/\/[^/\s"']*(?:push|fcm|notify)[^/\s"']*\/)[^\s"']+/gi;

/** The text as others may see it: codes and tokens, also those in addresses, are left out. */
export function hideSecrets(text: string): string {
	return text
		.replace(parameter, `$1${hidden}`)
		.replace(field, `$1"${hidden}"`)
		.replace(bearer, `$1 ${hidden}`)
		.replace(signed, hidden)
		.replace(pushAddress, `$1${hidden}`);
}
