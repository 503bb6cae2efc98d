/** Fonts that write what other fonts can't, script by script. */
interface StandIn {
	letters: RegExp;
	/** What they draw of a text, so that its other letters keep their own font. */
	range: string;
	/** The next one is for what the ones before it lack. */
	bold: readonly string[];
	regular: readonly string[];
}

const simplified = ["NotoSansSC", "NotoSansSCRare"];
const traditional = ["NotoSansTC", "NotoSansTCRare"];
const han = "U+2E80-2FDF, U+3000-303F, U+3400-9FFF, U+F900-FAFF, U+20000-3FFFF";

const always = (fonts: readonly string[]) => ({ bold: fonts, regular: fonts });

const others: readonly StandIn[] = [
	{
		letters: /\p{Script=Arabic}/u,
		range: "U+0600-06FF, U+0750-077F, U+08A0-08FF, U+FB50-FDFF, U+FE70-FEFF",
		bold: ["Cairo", "NotoSansArabic-Regular"],
		regular: ["NotoSansArabic-Regular", "Cairo"],
	},
	{
		letters: /\p{Script=Hebrew}/u,
		range: "U+0590-05FF, U+FB1D-FB4F",
		bold: ["Rubik", "NotoSansHebrew-Regular"],
		regular: ["NotoSansHebrew-Regular", "Rubik"],
	},
	{
		letters: /\p{Script=Devanagari}/u,
		range: "U+0900-097F, U+A8E0-A8FF",
		bold: ["Baloo2", "NotoSansDevanagari-Regular"],
		regular: ["NotoSansDevanagari-Regular", "Baloo2"],
	},
	{
		letters: /\p{Script=Thai}/u,
		range: "U+0E00-0E7F",
		bold: ["Kanit", "NotoSansThai-Regular"],
		regular: ["NotoSansThai-Regular", "Kanit"],
	},
	{
		letters: /\p{Script=Hangul}/u,
		range: "U+1100-11FF, U+3130-318F, U+A960-A97F, U+AC00-D7FF",
		...always(["NotoSansKR", "NotoSansKRRare"]),
	},
	{
		letters: /\p{Script=Cyrillic}/u,
		range: "U+0400-052F",
		bold: ["Rubik", "NotoSans-Bold"],
		regular: ["NotoSans-Regular", "Rubik"],
	},
	{
		letters: /\p{Script=Greek}/u,
		range: "U+0370-03FF, U+1F00-1FFF",
		bold: ["NotoSans-Bold", "NotoSans-Regular"],
		regular: ["NotoSans-Regular"],
	},
	{
		letters: /\p{Script=Latin}/u,
		range: "U+0000-024F, U+0300-036F, U+1E00-1EFF",
		bold: ["NotoSans-Bold", "NotoSans-Regular"],
		regular: ["NotoSans-Regular"],
	},
];

/** What a text needs where its own font fails; Han letters follow the words around them. */
export function standInsFor(words: string): readonly StandIn[] {
	const isJapanese = /[\p{Script=Hiragana}\p{Script=Katakana}]/u.test(words);
	if (isJapanese)
		return [
			{
				letters: /[\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Han}]/u,
				range: `${han}, U+3040-30FF, U+31F0-31FF, U+FF00-FFEF`,
				bold: ["MPLUSRounded1c", "MPLUSRounded1cRare", ...traditional],
				regular: ["MPLUS1p-Regular", "MPLUSRounded1cRare", ...traditional],
			},
			...others,
		];
	const fonts = isTraditional(words)
		? [...traditional, ...simplified]
		: [...simplified, ...traditional];
	return [
		{
			letters: /\p{Script=Han}/u,
			range: `${han}, U+FF00-FFEF`,
			...always(fonts),
		},
		...others,
	];
}

/** Whether more of the letters are in Taiwan's old standard than in mainland China's. */
function isTraditional(words: string): boolean {
	const letters = words.match(/\p{Script=Han}/gu) ?? [];
	if (!letters.length) return false;
	standards ??= {
		mainland: lettersOf("gbk", [0xb0, 0xf7], [[0xa1, 0xfe]]),
		taiwan: lettersOf(
			"big5",
			[0xa4, 0xf9],
			[
				[0x40, 0x7e],
				[0xa1, 0xfe],
			],
		),
	};
	const { mainland, taiwan } = standards;
	const count = (known: ReadonlySet<string>) =>
		letters.filter((letter) => known.has(letter)).length;
	return count(taiwan) > count(mainland);
}

let standards: Record<"mainland" | "taiwan", ReadonlySet<string>> | undefined;

type Bytes = readonly [first: number, last: number];

/** All that two bytes can say in an encoding. */
function lettersOf(
	encoding: string,
	[first, last]: Bytes,
	seconds: readonly Bytes[],
): ReadonlySet<string> {
	const bytes: number[] = [];
	for (let lead = first; lead <= last; lead++)
		for (const [from, to] of seconds)
			for (let next = from; next <= to; next++) bytes.push(lead, next);
	return new Set(new TextDecoder(encoding).decode(new Uint8Array(bytes)));
}
