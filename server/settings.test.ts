import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, expect, test } from "vitest";
import { readSettings, SettingError } from "./settings.ts";

const folder = mkdtempSync(join(tmpdir(), "klipora-settings-"));
afterAll(() => rmSync(folder, { recursive: true }));

const read = (settings: NodeJS.ProcessEnv) =>
	readSettings({ DATA_FOLDER: folder, ...settings });

const keys = { AWS_ACCESS_KEY_ID: "a", AWS_SECRET_ACCESS_KEY: "secret" };

test.each([
	["FREE_CREDITS", { FREE_CREDITS: "1,000" }],
	["FREE_CREDITS", { FREE_CREDITS: "-5" }],
	["PORT", { PORT: "80a" }],
	["S3_URL", { S3_URL: "bucket.example.com", ...keys }],
	["AWS_SECRET_ACCESS_KEY", { S3_URL: "https://bucket.example.com" }],
	["DATABASE_URL", { DATABASE_URL: "klipora:secret@localhost/klipora" }],
	["PORT", { PORT: "70000" }],
	["PORT", { PORT: "0" }],
	["TRY_TILL", { TRY_TILL: "ja" }],
	["SMTP_URL", { SMTP_URL: "smtp:/localhost" }],
	["MAIL_SENDER", { MAIL_SENDER: "Klipora" }],
	["OPERATOR_MAIL", { OPERATOR_MAIL: "me" }],
	["DATA_FOLDER", { DATA_FOLDER: "/proc/klipora" }],
	["PUBLIC_URL", { PUBLIC_URL: "example.com" }],
	["PUBLIC_URL", { PUBLIC_URL: "http://example.com" }],
	["PUBLIC_URL", { PUBLIC_URL: "https://example.com/klipora" }],
	["PUBLIC_URL", { PUBLIC_URL: "https://" }],
	["GOOGLE_CLIENT_SECRET", { GOOGLE_CLIENT_ID: "klipora" }],
	["JOBS", { JOBS: "films, songs" }],
])("a mistake in %s is told by its name: %j", (name, settings) => {
	expect(() => read(settings)).toThrow(SettingError);
	expect(() => read(settings)).toThrow(name);
	expect(() => read(settings)).not.toThrow("secret");
});

test.each(["", "\0".repeat(64), "a1b2"])(
	"what a power cut has left of the secret, %j, is none",
	(left) => {
		const file = join(folder, "secret");
		const { secret } = read({});
		expect(read({}).secret).toBe(secret);
		writeFileSync(file, left);
		expect(() => read({})).toThrow(SettingError);
		expect(readFileSync(file, "utf8")).toBe(left);
		expect(read({ SECRET: secret }).secret).toBe(secret);
		rmSync(file);
		expect(read({}).secret).not.toBe(secret);
	},
);

test.each([
	"postgres://klipora@/postgres?host=%2Ftmp",
	"postgresql://klipora:secret@db.example.com:5432/klipora",
	"/var/run/postgresql klipora",
	"socket:/var/run/postgresql?db=klipora",
])("%s names a database", (databaseUrl) => {
	expect(read({ DATABASE_URL: databaseUrl })).toMatchObject({ databaseUrl });
});
