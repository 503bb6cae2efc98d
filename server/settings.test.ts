import { mkdtempSync, rmSync } from "node:fs";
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
	["PUBLIC_URL", { PUBLIC_URL: "example.com" }],
	["JOBS", { JOBS: "films, songs" }],
])("a mistake in %s is told by its name: %j", (name, settings) => {
	expect(() => read(settings)).toThrow(SettingError);
	expect(() => read(settings)).toThrow(name);
	expect(() => read(settings)).not.toThrow("secret");
});

test.each([
	"postgres://klipora@/postgres?host=%2Ftmp",
	"postgresql://klipora:secret@db.example.com:5432/klipora",
	"/var/run/postgresql klipora",
	"socket:/var/run/postgresql?db=klipora",
])("%s names a database", (databaseUrl) => {
	expect(read({ DATABASE_URL: databaseUrl })).toMatchObject({ databaseUrl });
});
