/*
 * Receives Web Push messages over HTTP and decrypts them for made-up phones. A test adds a phone,
 * hands its subscription to the server under test and reads what arrives in heard; by setting
 * status it decides how later messages are answered.
 */
import {
	createDecipheriv,
	createECDH,
	hkdfSync,
	randomBytes,
	randomUUID,
} from "node:crypto";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { buffer } from "node:stream/consumers";
import type { PushedNotice } from "../../protocol/notices.ts";

/** Stands in for the service of a browser's maker: phones get what servers send them. */
export async function startPushService() {
	// By the path of their endpoint, which is all that tells phones apart here.
	const phones = new Map<
		string,
		{ hear: (message: Buffer) => void; status: number }
	>();
	const server = createServer(async (request, response) => {
		const phone = phones.get(request.url ?? "");
		const message = await buffer(request).catch(() => undefined);
		// The server was closed while it still sent.
		if (!message) return;
		const isSigned = /^vapid t=.+, k=.+/.test(
			String(request.headers.authorization),
		);
		// Only a phone whose status is 201 hears anything; with 410, say, the sender is just told
		// so. Hearing comes before the answer, so a sender that has its 201 can rely on the notice
		// being in heard.
		if (phone?.status === 201 && isSigned) phone.hear(message);
		// A missing signature gives 401 even for an unknown phone, which otherwise gives 404.
		response.writeHead(isSigned ? (phone?.status ?? 404) : 401).end();
	}).listen(0, "127.0.0.1");
	await new Promise((listening) => server.once("listening", listening));
	const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
	return {
		address,
		/** A browser that has agreed to be told. */
		addPhone() {
			// The subscription carries the public key and auth; the private key stays in keys, for
			// unseal.
			const keys = createECDH("prime256v1");
			keys.generateKeys();
			const auth = randomBytes(16);
			const path = `/${randomUUID()}`;
			const heard: PushedNotice[] = [];
			const phone = {
				/** How the service answers for it. */
				status: 201,
				heard,
				hear: (message: Buffer) =>
					heard.push(JSON.parse(unseal(message, keys, auth))),
				subscription: {
					endpoint: address + path,
					p256dh: keys.getPublicKey("base64url"),
					auth: auth.toString("base64url"),
				},
			};
			phones.set(path, phone);
			return phone;
		},
		async stop(): Promise<void> {
			server.closeAllConnections();
			await new Promise((closed) => server.close(closed));
		},
	};
}

/** As browsers do, by RFC 8291. */
function unseal(
	message: Buffer,
	keys: ReturnType<typeof createECDH>,
	auth: Buffer,
): string {
	// The message starts with 16 bytes of salt, 4 for the record size, which isn't needed here,
	// and one for the length of the sender's key. A P-256 key has 65 bytes, so the content starts
	// at 21 + 65 = 86 and runs up to the last 16, the tag.
	const salt = message.subarray(0, 16);
	const end = 21 + message.readUInt8(20);
	const sender = message.subarray(21, end);
	const derive = (
		from: Buffer,
		salt: Buffer,
		info: string | Buffer,
		size = 32,
	) => Buffer.from(hkdfSync("sha256", from, salt, info, size));
	// Both public keys go in, the receiver's first; in another order the result would differ from
	// the sender's.
	const secret = derive(
		keys.computeSecret(sender),
		auth,
		Buffer.concat([
			Buffer.from("WebPush: info\0"),
			keys.getPublicKey(),
			sender,
		]),
	);
	// The salt makes key and nonce differ for each message. The nonce serves as it is because
	// there is one record, with number 0. If the tag doesn't fit, final throws.
	const decipher = createDecipheriv(
		"aes-128-gcm",
		derive(secret, salt, "Content-Encoding: aes128gcm\0", 16),
		derive(secret, salt, "Content-Encoding: nonce\0", 12),
	).setAuthTag(message.subarray(-16));
	const text = decipher.update(message.subarray(end, -16), undefined, "utf8");
	// A mark ends the text, and nothing but filling follows.
	const [content = ""] = (text + decipher.final("utf8")).split("\x02");
	return content;
}
