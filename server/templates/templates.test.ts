/*
 * Follows templates through the HTTP interface, from giving and approving to feed, likes, files
 * and deletion, once in each of the surroundings. The helpers at the top wrap single calls as a
 * given visitor, or as the operator. The tests of one round share a server and its database and
 * run in order: the paging test counts on the one approved "Summer" that the test before it leaves
 * behind.
 */
import { randomUUID } from "node:crypto";
import { sql } from "kysely";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import type {
	TemplateModel,
	TemplateSummary,
} from "../../protocol/templates/templates.ts";
import { operatorKey } from "../operator/isOperator.ts";
import {
	openTestServer,
	surroundings,
	type TestServer,
} from "../testing/testServer.ts";
import {
	createJob,
	giveTemplate,
	idOf,
	upload,
	type Visitor,
} from "../testing/testVisitor.ts";

describe.each(surroundings)("with %s", (around) => {
	let server: TestServer;
	let ann: Visitor;
	let bob: Visitor;

	beforeAll(async () => {
		server = await openTestServer(around, { secret: "known here" });
		ann = await server.member("ann");
		bob = await server.member("bob");
	});

	afterAll(() => server.close());

	// The key is derived from the secret given here, so another secret makes it a stranger's
	// request.
	const moderate = (order: object, secret = "known here") =>
		fetch(`${server.address}/api/moderate`, {
			method: "POST",
			headers: { authorization: `Bearer ${operatorKey(secret)}` },
			body: JSON.stringify(order),
		});
	const give = async (more = {}, visitor = ann) => {
		const tid = randomUUID();
		return { tid, ...(await giveTemplate(server.address, visitor, tid, more)) };
	};
	// Checks that the approval worked, so a test that uses it starts from a template in the feed.
	const approved = async (more = {}) => {
		const { tid } = await give(more);
		expect((await moderate({ action: "approve", id: tid })).status).toBe(200);
		return tid;
	};
	const read = async (
		visitor: Visitor,
		tid: string,
	): Promise<TemplateModel | null> =>
		(await (await visitor("call/template_read", { tid })).json()).template;
	const page = async (
		visitor: Visitor,
		sort: string,
		after: string | null = null,
	): Promise<{ templates: TemplateSummary[]; next: string | null }> =>
		(await visitor("call/template_feed", { sort, after })).json();
	const mark = (visitor: Visitor, tid: string, liked: boolean) =>
		visitor("call/template_like", { tid, liked });

	test("everybody sees what the operator has approved, with its files", async () => {
		const clip = { clipId: "clip_1", durationSec: 2 };
		const asset = "assets/clip_video_clip_1.mp4";
		const tid = randomUUID();
		const film = (tid: string) => ({
			videoClips: [
				{
					...clip,
					slotInfo: { isReplaceable: false, assetUrl: `tpl/${tid}/${asset}` },
				},
			],
		});
		const sent = { film: film(tid), files: { [asset]: "moving" } };
		// Without its file it is none.
		const { code } = await give({ film: film(tid) });
		expect(code).toBe("invalidTemplate");
		expect(await giveTemplate(server.address, ann, tid, sent)).toMatchObject({
			status: 200,
		});
		expect(await read(bob, tid)).toBeNull();
		expect(await read(ann, tid)).toMatchObject({ status: "pending" });
		expect((await moderate({ action: "list" }, "guessed")).status).toBe(403);
		const waiting = await (await moderate({ action: "list" })).json();
		expect(waiting.templates).toMatchObject([{ id: tid }]);
		// The operator tries out what others don't see yet.
		const look = new URL(waiting.templates[0].look).searchParams.get("look");
		const key = look?.split(".")[1] ?? "";
		// The second key is as long as the right one but all zeros, so bob gets no template with
		// it.
		for (const [given, status] of [
			[key, "pending"],
			[key.replace(/./g, "0"), undefined],
		]) {
			const read = await bob("call/template_read", { tid, key: given });
			expect((await read.json()).template?.status).toBe(status);
		}
		await moderate({ action: "approve", id: tid });
		// Whoever gives it once more, with its author's clips, can't hide whose they are.
		const copy = randomUUID();
		await giveTemplate(server.address, ann, copy, { made_of: tid });
		const shown = await moderate({ action: "show", id: copy });
		const { madeOf, madeOfOwner, owner } = await shown.json();
		// ann gave both, so the owner of the source is also the owner of the copy.
		expect([madeOf, madeOfOwner]).toEqual([tid, owner]);
		// Rejected, so that it does not turn up in the feed that a later test counts.
		await moderate({ action: "reject", id: copy });
		const seen = await read(bob, tid);
		// The one clip lasts 2 seconds and is not replaceable, hence a duration of 2 and no video
		// slot. A thumbnail was stored but no preview, so that path is null.
		expect(seen).toMatchObject({
			name: "Summer",
			totalDurationSec: 2,
			slotCountVideo: 0,
			thumbnailR2Url: `tpl/${tid}/thumbnail.png`,
			previewR2Url: null,
			likeCount: 0,
			isLikedByMe: false,
			// Mail addresses are nobody's business.
			authorName: null,
		});
		// fetch follows the redirect to the stored file, and no visitor is signed in here.
		const file = (path = "") => fetch(`${server.address}/api/${path}`);
		const media = seen?.snapshot.videoClips[0]?.slotInfo?.assetUrl;
		expect(await (await file(media)).text()).toBe("moving");
		// publishTemplate leaves the project file out of the files it lists, so this name finds no
		// key.
		expect((await file(`tpl/${tid}/template.json`)).status).toBe(404);

		await ann("call/template_delete", { tid });
		expect(await read(bob, tid)).toBeNull();
		expect((await file(media)).status).toBe(404);
	});

	test("a reviewed template can't be changed, a private one is nobody else's", async () => {
		const tid = await approved();
		const { status } = await giveTemplate(server.address, ann, tid, {
			name: "Other",
		});
		// Giving it again succeeds but writes nothing: the id is known as ann's, and the row is no
		// longer private.
		expect(status).toBe(200);
		expect(await read(bob, tid)).toMatchObject({ name: "Summer" });
		expect(
			await giveTemplate(server.address, bob, tid, { name: "Stolen" }),
		).toMatchObject({ status: 404 });
		await bob("call/template_delete", { tid });
		expect(await read(bob, tid)).toMatchObject({ name: "Summer" });
		// Work that ends takes its files along: none may be called like a template.
		await upload(server.address, bob, "remote/a.mp4", "none");
		expect(await createJob(bob, "remote/a.mp4", tid)).toMatchObject({
			status: 404,
		});

		const own = await give({ is_private: true });
		// An approval passes over private ones, so bob still sees nothing.
		await moderate({ action: "approve", id: own.tid });
		expect(await read(bob, own.tid)).toBeNull();
		const rejected = await give();
		await moderate({ action: "reject", id: rejected.tid });
		for (const { tid } of [own, rejected]) {
			const picture = `tpl/${tid}/thumbnail.png`;
			expect((await bob(picture)).status).toBe(404);
			expect((await ann(picture)).status).toBe(302);
		}
		const guest = await server.guest();
		expect(await give({}, guest)).toMatchObject({ status: 403 });
		// U+202E turns the reading direction, so this name would be shown as "exe.png".
		expect(await give({ name: "\u202Egnp.exe" })).toMatchObject({
			status: 422,
		});
	});

	test("pages follow each other without gaps, and likes are right after everything", async () => {
		const fans = [await server.member(), await server.member()];
		// 23 films and the "Summer" from before make 24: a page of 20, then one of 4.
		const names = Array.from({ length: 23 }, (_, at) => `Film ${at}`);
		const ids = new Map<string, string>();
		// One after another, so that a higher number means a newer film.
		for (const name of names) ids.set(name, await approved({ name }));
		const idOf = (name: string) => ids.get(name) as string;
		// Three accounts like Film 3, twice each, which counts once; one fan is deleted below and
		// takes a like along, leaving 2.
		for (const fan of [...fans, ann]) {
			await mark(fan, idOf("Film 3"), true);
			await mark(fan, idOf("Film 3"), true);
		}
		await mark(ann, idOf("Film 7"), true);
		await mark(ann, idOf("Film 9"), true);
		await mark(ann, idOf("Film 9"), false);
		await fans[0]?.("auth/delete-user", {});

		for (const sort of ["newest", "mostLiked"]) {
			const first = await page(bob, sort);
			expect(first.templates).toHaveLength(20);
			const second = await page(bob, sort, first.next);
			const all = [...first.templates, ...second.templates];
			const found = all.map(({ name }) => name);
			expect(second.next).toBeNull();
			expect(new Set(found).size).toBe(24);
			// Liked ones move ahead; those with equal likes stay newest first, which puts
			// "Summer", the oldest, last.
			const liked = sort === "mostLiked" ? ["Film 3", "Film 7"] : [];
			const others = names.filter((name) => !liked.includes(name)).reverse();
			expect(found).toEqual([...liked, ...others, "Summer"]);
			const counts = all.filter(({ likeCount }) => likeCount);
			expect(
				counts.map(({ name, likeCount }) => [name, likeCount]).sort(),
			).toEqual([
				["Film 3", 2],
				["Film 7", 1],
			]);
		}
		// In turn: no JSON, too few parts, neither a time nor an id, and a last one that fails by
		// its time "99" alone.
		for (const place of [
			"",
			"[]",
			'[1,"now()","x"]',
			`[1,"99","${randomUUID()}"]`,
		])
			expect(
				(await bob("call/template_feed", { sort: "newest", after: place }))
					.status,
			).toBe(422);

		const liked = await ann("call/template_mine", { list: "liked" });
		expect((await liked.json()).templates).toMatchObject([
			{ name: "Film 7", isLikedByMe: true },
			{ name: "Film 3" },
		]);
		// One that comes with the app is in no table, and nobody else's may take its place there.
		const shipped = "5b7f0d52-3c1e-4a6b-9f0e-6d2a41c8b001";
		expect(await (await mark(ann, shipped, true)).json()).toEqual({
			likeCount: 1,
		});
		expect(await giveTemplate(server.address, bob, shipped)).toMatchObject({
			status: 404,
		});
		// There is no row to delete, and the like on it is still counted below.
		await bob("call/template_delete", { tid: shipped });
		expect((await mark(ann, randomUUID(), true)).status).toBe(404);
		// The marks come back in the order asked. Film 9 was liked and taken back, so it is listed
		// with 0 instead of being left out.
		const tids = [shipped, idOf("Film 9")];
		const { marks } = await (await ann("call/template_marks", { tids })).json();
		expect(marks).toMatchObject([
			{ likeCount: 1, isLikedByMe: true, isSavedByMe: false },
			{ likeCount: 0, isLikedByMe: false },
		]);
	});

	test("the guests of a network like no more than a few people would", async () => {
		const tid = await approved();
		const network = "2001:db8:0:11::1";
		const crowd = await Promise.all(
			Array.from({ length: 5 }, async () => idOf(await server.guest(network))),
		);
		// Five guests with 5000 marks each are at the limit of one account and, with 25000
		// together, at that of their network. The template ids are random, as the table is written
		// directly.
		await sql`insert into "templateSaves"
			select gen_random_uuid(), owner from unnest(${crowd}::text[]) owner,
			generate_series(1, 5000)`.execute(server.database);
		const save = async (visitor: Visitor) =>
			(await visitor("call/template_save", { tid, saved: true })).status;
		// This guest has no mark yet: it is the sum of the network that refuses it.
		expect(await save(await server.guest(network))).toBe(429);
		expect(await save(await server.guest())).toBe(200);
	});
});
