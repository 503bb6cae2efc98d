import { expect, test } from "vitest";
import { ExportError } from "../../../../engine/export/exportError.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { DiskFullError } from "../../../platform/files/fileErrors.ts";
import { emptyProject } from "../../../project/projectDocument.ts";
import { exportFailureText } from "./exportFailureText.ts";

/** Errors come back from an engine by their names alone. */
function asFromEngine({ name, message }: Error): Error {
	return Object.assign(new Error(message), { name });
}

test.each([
	["the film", new ExportError("storageFull", "")],
	["the project", new DiskFullError()],
	["the film's place", asFromEngine(new DiskFullError())],
])("says that there is no room for %s", (_, error) => {
	expect(exportFailureText(error, emptyProject)).toBe(
		appStrings.exportStorageFull,
	);
});
