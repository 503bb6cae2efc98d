import { BaseSequencer, type TestSpecification } from "vitest/node";

/** Files that take long though they are small: begun last, they would keep all others waiting. */
const longOnes = [
	"test/screens.app.test.ts",
	"test/safari.app.test.ts",
	"test/firefox.app.test.ts",
	"src/editor/photo/tools/lookIn.browser.test.tsx",
	"engine/models/things/thingAt.browser.test.ts",
	"engine/models/sky/findSky.browser.test.ts",
];

/** Begins large files early, as Vitest does, and before them those that take longest. */
export class LongOnesFirst extends BaseSequencer {
	override async sort(files: TestSpecification[]) {
		const isLong = ({ moduleId }: TestSpecification) =>
			longOnes.some((name) => moduleId.endsWith(`/${name}`));
		const sorted = await super.sort(files);
		return [
			...sorted.filter(isLong),
			...sorted.filter((file) => !isLong(file)),
		];
	}
}
