// One network that does its worst: `fork` it with what it needs, and end it when all is measured.
// It asks for files of templates, gives one with 1,500 files that it never sent, reports usage
// by the megabyte, guesses passwords, and is a new guest again and again who wants 4 GB.

const { address, cookie, tid } = JSON.parse(process.argv[2]);
const atOnce = 100;

let count = 0;
const statuses = {};

async function ask(path, data, own = false) {
	const response = await fetch(`${address}/api/${path}`, {
		method: data ? "POST" : "GET",
		redirect: "manual",
		headers: {
			"content-type": "application/json",
			origin: address,
			"x-forwarded-for": `2001:db8:66:6:${(++count % 65536).toString(16)}::1`,
			...(own === true && { cookie }),
			...(typeof own === "string" && { cookie: own }),
		},
		body: data && JSON.stringify(data),
	});
	const kind = path.replace(/\/[\da-f]{8}-.*/, "");
	const name = `${kind} ${response.status}`;
	statuses[name] = (statuses[name] ?? 0) + 1;
	await response.arrayBuffer();
	return response;
}

const steps = Array.from({ length: 90 }, (_, at) => `step ${at}`.repeat(100));
const attacks = [
	() => ask(`tpl/${crypto.randomUUID()}/preview.mp4`),
	() => ask(`people/${crypto.randomUUID()}`),
	() =>
		ask("call/template_publish", { tid, name: "a", is_private: true }, true),
	() => ask("usage", { phone: crypto.randomUUID(), steps }),
	() => ask("auth/sign-in/email", { email: "ann@example.com", password: "a" }),
	async () => {
		const { headers } = await ask("auth/sign-in/anonymous", {});
		const cookies = headers.getSetCookie().map((one) => one.split(";")[0]);
		const upload = { path: "a", size: 2 ** 32 };
		await ask("call/s3_upload_url", upload, cookies.join("; "));
	},
];

// It ends with whoever began it, however that ends.
process.once("disconnect", () => process.exit());
setTimeout(() => process.exit(), 20 * 60_000);

process.once("SIGTERM", () => {
	process.send(statuses, () => process.exit());
});

await Promise.all(
	Array.from({ length: atOnce }, async (_, at) => {
		for (let turn = at; ; turn++)
			await attacks[turn % attacks.length]().catch(() => {});
	}),
);
