import ownSign from "../../content/logo/klipora.svg";
import type { TemplateCard } from "../../protocol/templates/templates.ts";
import { appName } from "../l10n/appName.ts";
import { logWarning } from "../platform/log/appLog.ts";
import { itemName } from "./catalog/catalogItem.ts";
import { pickSections, readCatalog } from "./catalog/readCatalog.ts";

const catalogPath = "assets/templates/config.json";

/** The templates that come with the app, in their order; none when their list can't be read. */
export const shippedTemplates = () => readTemplates(["All"]);

/** With those that are no longer offered: people have kept them. */
export const everShippedTemplates = () => readTemplates();

async function readTemplates(names?: string[]): Promise<TemplateCard[]> {
	try {
		const { sections } = await readCatalog(catalogPath);
		return pickSections(sections, names)
			.flatMap(({ items }) => items)
			.map((item) => {
				const { filePath, metadata } = item;
				const folder = filePath.slice(0, filePath.lastIndexOf("/"));
				return {
					id: folder.slice(folder.lastIndexOf("/") + 1),
					name: itemName(item),
					authorUserId: null,
					authorName: appName,
					authorPhoto: ownSign,
					totalDurationSec: metadata.defaultDurationSec ?? 0,
					canvasWidth: 1080,
					canvasHeight: 1080 / item.aspectRatio,
					previewR2Url: filePath,
					thumbnailR2Url: `${folder}/thumbnail.jpg`,
				};
			});
	} catch (error) {
		logWarning("The shipped templates can't be listed", error);
		return [];
	}
}
