import { readJsonFile } from "../../backend/storage/storageFiles.ts";
import { localizedValueForLocale } from "../../l10n/localizedValue.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { asMap, optional } from "../../project/storedFields.ts";

/** What somebody says of the app, in the user's language. */
export interface UserComment {
	/** Nobody's for what the makers say themselves. */
	name: string;
	title: string;
	body: string;
	/** The path of a picture. */
	userImage?: string;
}

const path = "assets/settings/comments/user_comments.json";

/** The first comment that the app has; nothing when it can't be read. */
export async function readComment(): Promise<UserComment | undefined> {
	try {
		const { comments } = (await readJsonFile(path)) as { comments: unknown[] };
		const comment = asMap(comments[0]);
		const text = (key: string) => {
			const value = comment[key] ?? "";
			return typeof value === "string"
				? value
				: localizedValueForLocale(value as Record<string, string>);
		};
		return {
			name: text("name"),
			title: text("title"),
			body: text("body"),
			userImage: optional(comment, "userImage", "text"),
		};
	} catch (error) {
		logWarning("Failed to load user comments", error);
		return undefined;
	}
}
