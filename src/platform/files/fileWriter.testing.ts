/** Another tab or worker of the tests: writes until it is ended from outside. */
import {
	copyLocalFile,
	deleteLocalFile,
	importLocalFile,
	updateLocalFile,
	writeLocalFile,
} from "./localFiles.ts";

const outside: { postMessage(message: unknown): void } =
	"document" in globalThis
		? { postMessage: (message) => parent.postMessage(message, "*") }
		: globalThis;
const { folder, add } = Object.fromEntries(
	new URL(import.meta.url).searchParams,
) as { folder: string; add?: string };

/** A text that tells its own length, so that a part of it shows. */
function selfTellingText(number: number): string {
	const length = Math.floor(Math.random() ** 3 * 100_000);
	return `${number}|${length}|${"x".repeat(length)}`;
}

async function writeForEver() {
	for (let number = Date.now() * 10; ; number++) {
		const name = `${folder}/${number % 5}`;
		await writeLocalFile(name, selfTellingText(number));
		outside.postMessage({ name, number });
		if (number % 3 === 0)
			await importLocalFile(
				`${name}.import`,
				new File([selfTellingText(number)], "picked"),
			);
		if (number % 7 === 0) await copyLocalFile(name, `${name}.copy`);
		if (number % 11 === 0) await deleteLocalFile(`${name}.copy`);
	}
}

async function addOneByOne(times: number) {
	for (let time = 0; time < times; time++)
		await updateLocalFile(`${folder}/sum`, async (file) =>
			String(Number((await file?.text()) ?? 0) + 1),
		);
	outside.postMessage("done");
}

if (add) addOneByOne(Number(add));
else writeForEver();
