import { readFile } from "node:fs/promises";
import { join } from "node:path";
import type { Paywall, Product } from "../../protocol/store.ts";
import type { Settings } from "../settings.ts";
import { readStoreFile, type StoreFile } from "./readStoreFile.ts";
import shipped from "./store.json?raw";

const fileName = "store.json";

/** What is for sale now: as shipped, or as the operator's own file says. */
export class Shelf {
	#text = shipped;
	#file = readStoreFile(shipped) as StoreFile;

	constructor(private readonly settings: Settings) {}

	/** Where nothing costs credits, none are sold. */
	get hasCredits(): boolean {
		return this.settings.welcomeGift > 0;
	}

	async read(): Promise<StoreFile> {
		const { folder, payments } = this.settings;
		const path = join(folder, fileName);
		const text = await readFile(path, "utf8").catch(() => shipped);
		if (text !== this.#text) this.#take(text);
		// Who neither takes credits or money nor says what they sell sells nothing.
		const isMeant = this.hasCredits || payments || text !== shipped;
		return isMeant ? this.#file : { ...this.#file, isOpen: false };
	}

	/** A file with mistakes changes nothing, and is told once. */
	#take(text: string): void {
		this.#text = text;
		const file = readStoreFile(text);
		if (Array.isArray(file))
			console.error(
				[`${fileName} is left aside:`, ...file.map((line) => `  ${line}`)].join(
					"\n",
				),
			);
		else this.#file = file;
	}

	async find(id: string): Promise<Product | undefined> {
		const file = await this.read();
		return file.isOpen ? this.#product(file, id) : undefined;
	}

	#product(
		{ currency, plans, packs }: StoreFile,
		id: string,
	): Product | undefined {
		if (Object.hasOwn(plans, id)) {
			const { every, price, credits, trial } = plans[
				id
			] as (typeof plans)[string];
			return {
				id,
				kind: "plan",
				price: { amount: price, currency },
				every,
				credits: this.hasCredits ? credits : 0,
				trial: trial
					? { days: trial.days, credits: this.hasCredits ? trial.credits : 0 }
					: null,
			};
		}
		if (!this.hasCredits || !Object.hasOwn(packs, id)) return undefined;
		const { price, credits } = packs[id] as (typeof packs)[string];
		return { id, kind: "pack", price: { amount: price, currency }, credits };
	}

	async paywall(placement: string): Promise<Omit<Paywall, "movesMoney">> {
		const file = await this.read();
		const { paywalls } = file;
		// A campaign has a tour of its own before the plans.
		const campaign = /^plc_fnl_(.+)$/.exec(placement)?.[1];
		const key = [placement, campaign && "plc_onboarding"].find(
			(key) => key && Object.hasOwn(paywalls, key),
		);
		const found = paywalls[key ?? "plc_default"] as (typeof paywalls)[string];
		const isPack = (id: string) => Object.hasOwn(file.packs, id);
		const products = file.isOpen
			? found.products.flatMap((id) => this.#product(file, id) ?? [])
			: [];
		return {
			name: key === placement ? found.name : (campaign ?? found.name),
			type: !found.products.length
				? "local"
				: found.products.every(isPack)
					? "packs"
					: "plans",
			products,
			marked: found.marked ?? null,
			media: found.media,
			closeAfterSec: found.closeAfterSec,
			layout: found.layout ?? null,
		};
	}
}
