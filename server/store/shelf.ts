/*
 * Turns the store file into the products and paywalls that can be offered now. Every question
 * reads the file anew through read, which closes the store where nobody can pay; find and paywall
 * then build their products in one place, so both show the same price, credits and trial.
 */
import type { Paywall, Product } from "../../protocol/store.ts";
import { OperatorsFile } from "../operator/operatorsFile.ts";
import type { Settings } from "../settings.ts";
import { readStoreFile, type StoreFile } from "./readStoreFile.ts";
import shipped from "./store.json?raw";

/**
 * The cast holds as long as the shipped file has no mistake; otherwise this would be a list of
 * sentences.
 */
const usual = readStoreFile(shipped) as StoreFile;

/** What is for sale now: as shipped, or as the operator's own file says. */
export class Shelf {
	readonly #file: OperatorsFile<StoreFile>;

	constructor(private readonly settings: Settings) {
		this.#file = new OperatorsFile(
			settings.folder,
			"store.json",
			usual,
			readStoreFile,
		);
	}

	/** Where nothing costs credits, none are sold. */
	get hasCredits(): boolean {
		return this.settings.welcomeGift > 0;
	}

	async read(): Promise<StoreFile> {
		const file = await this.#file.read();
		const { payments, triesTill } = this.settings;
		// Where nobody can pay, all would be had for nothing, again and again.
		return payments || triesTill ? file : { ...file, isOpen: false };
	}

	async find(id: string): Promise<Product | undefined> {
		const file = await this.read();
		return file.isOpen ? this.#product(file, id) : undefined;
	}

	#product(
		{ currency, plans, packs }: StoreFile,
		id: string,
	): Product | undefined {
		// The id may be anything, so only the file's own keys count: "toString" is no product.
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
		// A pack is nothing but credits, so without them it isn't found. A plan is still sold
		// then, with 0 credits.
		if (!this.hasCredits || !Object.hasOwn(packs, id)) return undefined;
		const { price, credits } = packs[id] as (typeof packs)[string];
		return { id, kind: "pack", price: { amount: price, currency }, credits };
	}

	async paywall(
		placement: string,
	): Promise<Omit<Paywall, "movesMoney" | "hasTour">> {
		const file = await this.read();
		const { paywalls } = file;
		// A campaign has a tour of its own before the plans.
		const campaign = /^plc_fnl_(.+)$/.exec(placement)?.[1];
		// The placement's own paywall comes first. "plc_fnl_spring" without one takes that of
		// "plc_onboarding" but is named "spring"; where neither exists, "plc_default" serves,
		// which the file must have.
		const key = [placement, campaign && "plc_onboarding"].find(
			(key) => key && Object.hasOwn(paywalls, key),
		);
		const found = paywalls[key ?? "plc_default"] as (typeof paywalls)[string];
		const isPack = (id: string) => Object.hasOwn(file.packs, id);
		const products = file.isOpen
			? found.products.flatMap((id) => this.#product(file, id) ?? [])
			: [];
		// The type follows the file's list, so a closed store still says "plans" or "packs" with
		// no products. An empty list is asked for first, since every() is true of it.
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
