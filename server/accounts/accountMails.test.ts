import { expect, test } from "vitest";
import type { Mail } from "../mail/sendMail.ts";
import { accountMails } from "./accountMails.ts";

test.each([
	["de", "Bei Klipora anmelden"],
	["pt-BR,pt;q=0.9,en;q=0.8", "Entre no Klipora"],
	["zh-Hant", "登入 Klipora"],
	["zh-CN", "登录 Klipora"],
	["xx", "Sign in to Klipora"],
	["", "Sign in to Klipora"],
])("for %j a mail says %s, with code and link", async (languages, subject) => {
	const sent: Mail[] = [];
	const mail = accountMails("https://klipora.test/", async (mail) => {
		sent.push(mail);
	});
	await mail({
		mode: "signIn",
		to: "ann@example.com",
		id: "x-1",
		code: "00123456",
		languages,
	});
	expect(sent).toEqual([
		{
			to: "ann@example.com",
			subject: `${subject}: 0012 3456`,
			text: expect.stringMatching(
				/^.+\n\n0012 3456\n\n.+\n\nhttps:\/\/klipora\.test\/\?mode=signIn&oobCode=x-1\n\n.+$/,
			),
		},
	]);
});
