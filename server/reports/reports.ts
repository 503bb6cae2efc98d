import type { Answers } from "../calls/answerCall.ts";
import type { Database } from "../database/database.ts";
import type { Room } from "../rooms.ts";

/** What people tell the operator about what the tools have made for them. */
export class Reports implements Room {
	readonly answers = {
		report_create: async ({ image_path, app_version }, { id }) => {
			await this.database
				.insertInto("reports")
				.values({ owner: id, imagePath: image_path, appVersion: app_version })
				.execute();
			return {};
		},
	} satisfies Partial<Answers>;

	constructor(private readonly database: Database) {}

	async joined(guest: string, account: string): Promise<void> {
		await this.database
			.updateTable("reports")
			.set({ owner: account })
			.where("owner", "=", guest)
			.execute();
	}
}
