/*
 * Finds a template by its id, first among the files that come with the app, then through the cloud
 * function. Whichever of them answers, the snapshot goes through readTemplateProject, together
 * with the id, before it is handed on. Where neither has a template, an error with a text for the
 * user is thrown.
 */
import { readTemplateProject } from "../../../protocol/templates/templateProject.ts";
import type { TemplateModel } from "../../../protocol/templates/templates.ts";
import { callCloudFunction } from "../../backend/callCloudFunction.ts";
import {
	buildAssetIndex,
	isManifestAsset,
} from "../../backend/storage/assetIndex.ts";
import { openStorageFile } from "../../backend/storage/storageFiles.ts";
import { everShippedTemplates } from "../../content/shippedTemplates.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import { operatorsKeys } from "./operatorsKeys.ts";

/** Where a template lies that comes with the app. */
const shippedTemplate = (tid: string) =>
	`assets/templates/${tid}/template.json`;

/** A template by its id, wherever it comes from. */
export async function readTemplate(tid: string): Promise<TemplateModel> {
	// The cloud is asked only if no shipped file has this id, so a shipped template wins over a
	// published one.
	const template = (await readShipped(tid)) ?? (await readPublished(tid));
	if (!template) throw new UserMessageError(appStrings.noTemplatesFound);
	return { ...template, snapshot: readTemplateProject(template.snapshot, tid) };
}

async function readShipped(tid: string): Promise<TemplateModel | undefined> {
	await buildAssetIndex();
	const path = shippedTemplate(tid);
	if (!isManifestAsset(path)) return undefined;
	const template = JSON.parse(await (await openStorageFile(path)).text());
	// The name in the list goes before the one in the file.
	const listed = (await everShippedTemplates()).find(({ id }) => id === tid);
	return { ...template, name: listed?.name ?? template.name };
}

async function readPublished(tid: string) {
	const wanted = { tid, key: operatorsKeys.get(tid) };
	return (await callCloudFunction("template_read", wanted)).template;
}
