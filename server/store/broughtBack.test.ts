import { randomUUID } from "node:crypto";
import { cp, mkdtemp, rm } from "node:fs/promises";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { type Backend, openBackend } from "../backend.ts";
import { createPhoneServer } from "../phoneServer.ts";
import { readSettings } from "../settings.ts";
import { linkIn, newestMail } from "../testing/newestMail.ts";
import { copyNewDatabase } from "../testing/testDatabase.ts";
import { startPaymentService } from "../testing/testPaymentService.ts";
import {
	readDocument,
	signInByMail,
	type Visitor,
	visitorOf,
} from "../testing/testVisitor.ts";

test("what people have paid since a backup is theirs when that is brought back", async () => {
	const service = await startPaymentService();
	const folder = await mkdtemp(join(tmpdir(), "klipora-brought-back-"));
	const [database, backup] = [join(folder, "database"), join(folder, "backup")];
	await copyNewDatabase(database);
	let backend: Backend;
	const server = createPhoneServer((request, response) =>
		backend.answer(request, response),
	).listen(0, "127.0.0.1");
	await new Promise((listening) => server.once("listening", listening));
	const { port } = server.address() as AddressInfo;
	const address = `http://localhost:${port}`;
	const open = () =>
		openBackend({
			...readSettings({ DATA_FOLDER: folder, PUBLIC_URL: address }),
			welcomeGift: 50,
			payments: service.keys,
		});
	const member = async (name: string) => {
		const visitor = visitorOf(address);
		const mailedLink = async (to?: string) =>
			linkIn(await newestMail(folder, to));
		await signInByMail({ mailedLink }, visitor, `${name}@example.com`);
		return visitor;
	};
	/** Nobody carries the messages: what is theirs is what the server has asked for. */
	const buy = async (visitor: Visitor, order: object) => {
		const data = { request_id: randomUUID(), ...order };
		const { page } = await (await visitor("call/store_buy", data)).json();
		return service.pay(page);
	};
	const monthly = { product: "tk_1m_ft", price: 9.99, trial_days: 7 };

	backend = await open();
	const ann = await member("ann");
	await backend.close();
	await cp(database, backup, { recursive: true });
	backend = await open();
	await buy(ann, { product: "Trovisk_c_1", price: 4.99 });
	const plan = await buy(ann, monthly);
	await buy(await member("eva"), monthly);
	await backend.close();

	await rm(database, { recursive: true });
	await cp(backup, database, { recursive: true });
	backend = await open();
	const hasPlan = async (visitor: Visitor) =>
		(await readDocument(visitor, "plan"))?.state;
	await expect.poll(() => hasPlan(ann)).toBe("trial");
	await expect
		.poll(() => readDocument(ann, "userCredit"))
		.toMatchObject({ consumable: 400, subscription: 50 });
	// Her account is lost, too.
	const eva = await member("eva");
	expect(await hasPlan(eva)).toBeUndefined();
	await eva("call/store_restore", {});
	expect(await hasPlan(eva)).toBe("trial");
	// Whoever leaves isn't charged any more.
	await ann("auth/delete-user", {});
	await expect.poll(() => service.isKnown(String(plan.customer))).toBe(false);

	server.closeAllConnections();
	server.close();
	await backend.close();
	service.close();
	await rm(folder, { recursive: true });
});
