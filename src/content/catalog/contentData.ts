import { readJsonFile } from "../../backend/storage/storageFiles.ts";
import { logDebug, logError } from "../../platform/log/appLog.ts";

/** A text by language: "en", "fr", … */
export type LocalizedText = Readonly<Record<string, string>>;

/** A screen that an item opens, with its texts as parameters. */
interface RouteInfo {
	path?: string;
	params: Readonly<Record<string, string>>;
}

/** What a shader lets one set: a number, a switch, or a colour or place as a list. */
type UniformValue = number | boolean | readonly number[];

interface MediaMetadata {
	gender?: string;
	skintone?: number;
	remoteExt?: string;
	/** The files behind the item, such as a shader. */
	attachments?: readonly string[];
	/** What its shader starts with, by the names in the shader. */
	uniforms?: Readonly<Record<string, UniformValue>>;
	/** How long it lasts until the user says otherwise. */
	defaultDurationSec?: number;
	name?: LocalizedText;
	sliderPos?: number;
	facestyle?: string;
	aspectRatio?: number;
	imageType?: string;
	inputType?: string;
	outputRatio?: string;
	feature?: string;
	flowId?: string;
	flowVersion?: string;
	inputName?: string;
}

/** One choice of a catalog: a filter, an effect, a style of text. */
export interface MediaItem {
	/** The picture or film that shows it. */
	filePath: string;
	/** Width over height. */
	aspectRatio: number;
	metadata: MediaMetadata;
	route?: RouteInfo;
	icon?: string;
	prompt?: LocalizedText;
	thumbnails?: { transition?: string; names?: string[]; sliderPos?: number };
	remoteKey?: string;
	styleConfig?: { defaultStyle?: string; camera?: string; video?: string };
	multisize: number;
	model?: string;
	credit?: number;
	/** What to ask for in each text field. */
	textInputs?: readonly LocalizedText[];
	refImage?: string;
}

export interface ContentSection {
	name: string;
	metadata: { title?: LocalizedText; subtitle?: LocalizedText };
	mediaItems: readonly MediaItem[];
}

/** A catalog: named sections of items, in the order of its file. */
interface ContentData {
	path: string;
	updatedAt: Date;
	sections: readonly ContentSection[];
}

/** Reads a catalog, one that was downloaded rather than the shipped one. */
export async function loadContentData(path: string): Promise<ContentData> {
	try {
		const content = parseContentData(path, await readJsonFile(path));
		logDebug(
			`ContentLoader: Successfully parsed ${content.sections.length} sections from: ${path}`,
		);
		return content;
	} catch (error) {
		logError(`ContentLoader: Failed to parse JSON from path: ${path}`, error);
		throw error;
	}
}

/** Whatever is not of the form it should have is left out, down to whole sections. */
export function parseContentData(path: string, json: unknown): ContentData {
	if (!isObject(json)) throw new Error("A catalog must be an object");
	const folder = path.slice(0, path.lastIndexOf("/") + 1);
	const updatedAt = new Date(text(json.updatedAt) ?? Date.now());
	return {
		path,
		updatedAt: Number.isNaN(updatedAt.getTime()) ? new Date() : updatedAt,
		sections: objectsIn(json).map(([name, section]) => ({
			name,
			metadata: sectionMetadata(section.metadata),
			mediaItems: objectsIn(section.data).map(([key, item]) =>
				mediaItem(isWholePath(key) ? key : folder + key, item),
			),
		})),
	};
}

type Json = Record<string, unknown>;

const isWholePath = (path: string) => /^(assets\/|packages\/|\/)/.test(path);

function isObject(value: unknown): value is Json {
	return typeof value === "object" && value !== null && !Array.isArray(value);
}

const objectsIn = (value: unknown) =>
	Object.entries(isObject(value) ? value : {}).filter(
		(entry): entry is [string, Json] => isObject(entry[1]),
	);

const text = (value: unknown) =>
	typeof value === "string" ? value : undefined;

const number = (value: unknown) =>
	typeof value === "number" ? value : undefined;

const texts = (value: unknown) =>
	Array.isArray(value) ? value.map(String) : undefined;

/** A plain text is English. */
function localized(value: unknown): LocalizedText | undefined {
	if (typeof value === "string") return { en: value };
	if (!isObject(value)) return undefined;
	return Object.fromEntries(
		Object.entries(value).map(([language, words]) => [language, String(words)]),
	);
}

/** A uniform without a usable default is left to its shader. */
function uniformDefaults(value: unknown): MediaMetadata["uniforms"] {
	if (!isObject(value)) return undefined;
	const isUsable = (value: unknown): value is UniformValue =>
		["number", "boolean"].includes(typeof value) ||
		(Array.isArray(value) && value.every((part) => typeof part === "number"));
	return Object.fromEntries(
		objectsIn(value).flatMap(([name, { default: start }]) =>
			isUsable(start) ? [[name, start]] : [],
		),
	);
}

function sectionMetadata(value: unknown): ContentSection["metadata"] {
	const { title, subtitle } = isObject(value) ? value : {};
	const words = (value: unknown) =>
		value == null ? undefined : (localized(value) ?? { en: String(value) });
	return { title: words(title), subtitle: words(subtitle) };
}

function mediaItem(filePath: string, item: Json): MediaItem {
	const { route, thumbnails, style } = item;
	const remoteExt = text(item.remoteExt);
	const aspectRatio = number(item.aspectRatio);
	const credit = number(item.credit);
	const textInputs = [item.textInput]
		.flat()
		.map(localized)
		.filter((words) => words && Object.keys(words).length > 0);
	return {
		filePath,
		aspectRatio: aspectRatio ?? 1,
		metadata: {
			gender: text(item.gender),
			skintone: number(item.skintone),
			remoteExt,
			attachments: texts(item.attachments),
			uniforms: uniformDefaults(item.uniforms),
			defaultDurationSec: number(item.defaultDurationSec),
			name: localized(item.name),
			sliderPos: number(item.sliderPos),
			facestyle: text(item.facestyle),
			aspectRatio,
			imageType: text(item.imageType),
			inputType: text(item.inputType),
			outputRatio: text(item.outputRatio),
			feature: text(item.feature),
			flowId: text(item.flowId),
			flowVersion: text(item.flowVersion),
			inputName: text(item.inputName),
		},
		route: isObject(route)
			? { path: text(route.path), params: localized(route.params) ?? {} }
			: undefined,
		icon: text(item.icon),
		prompt: localized(item.prompt ?? item.title),
		thumbnails: isObject(thumbnails)
			? {
					transition: text(thumbnails.transition),
					names: texts(thumbnails.names),
					sliderPos: number(thumbnails.sliderPos),
				}
			: undefined,
		remoteKey: text(item.remoteKey) ?? remoteExt,
		styleConfig: isObject(style)
			? {
					defaultStyle: text(style.default),
					camera: text(style.camera),
					video: text(style.video),
				}
			: undefined,
		multisize: number(item.multisize) ?? 1,
		model: text(item.model),
		credit: credit === undefined ? undefined : Math.trunc(credit),
		textInputs: textInputs.length ? (textInputs as LocalizedText[]) : undefined,
		refImage: text(item.refImage),
	};
}
