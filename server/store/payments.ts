import type { IncomingMessage, ServerResponse } from "node:http";
import type Stripe from "stripe";
import { readBody } from "../calls/readBody.ts";
import type { Database } from "../database/database.ts";
import { logFault, sentenceOf } from "../outages.ts";
import type { Room } from "../rooms.ts";
import type { PaymentKeys } from "../settings.ts";
import { PaymentNews } from "./paymentNews.ts";
import {
	isServiceFault,
	openService,
	PaymentService,
	wayBack,
} from "./paymentService.ts";
import { storeTextsIn } from "./storeTexts.ts";

/** All that has to do with real money. */
export class Payments {
	readonly till: PaymentService;
	readonly #news: PaymentNews;
	readonly #service: Stripe;
	#isAway = false;
	#hasRefused = false;

	constructor(
		database: Database,
		private readonly keys: PaymentKeys,
		address: string,
	) {
		this.#service = openService(keys);
		this.till = new PaymentService(database, this.#service, address, (plan) =>
			this.#news.subscription(plan),
		);
		this.#news = new PaymentNews(database, this.#service, (owner) =>
			this.till.closePages(owner),
		);
	}

	/** Tells people to close the page on which they have paid. It changes nothing: anybody can open it. */
	async #sayGoodbye(
		request: IncomingMessage,
		response: ServerResponse,
	): Promise<void> {
		const [, language = ""] = request.url?.split("?") ?? [];
		response
			.writeHead(200, { "content-type": "text/html; charset=utf-8" })
			.end(`<!doctype html>
<meta name="viewport" content="width=device-width">
<meta name="color-scheme" content="light dark">
<title>Klipora</title>
<p dir="auto" style="font: 1.25rem system-ui; margin: 20vh 10vw; text-align: center">
${storeTextsIn(language).back}`);
	}

	/** Books what was missed. A service that can't be asked is told once, until it can. */
	async catchUp(): Promise<void> {
		try {
			await this.#news.catchUp();
			this.#isAway = false;
		} catch (error) {
			if (!isServiceFault(error)) throw error;
			if (!this.#isAway)
				console.error(
					`Stripe can't be asked with STRIPE_SECRET_KEY, and plans stand still: ${sentenceOf(error)}`,
				);
			this.#isAway = true;
		}
	}

	/** Finds what was paid from this address, whatever this database knows of it. */
	findAgain(email: string): Promise<void> {
		return this.#news.findAgain(email);
	}

	get addresses(): Room["addresses"] {
		return {
			"/api/store/messages": this.#hear.bind(this),
			[wayBack]: this.#sayGoodbye.bind(this),
		};
	}

	/** Hears a message of the service's, and believes nothing that it has not signed just now. */
	async #hear(
		request: IncomingMessage,
		response: ServerResponse,
	): Promise<void> {
		const end = (status: number) => void response.writeHead(status).end();
		const body = await readBody(request);
		if (body === undefined) return end(413);
		let message: Stripe.Event;
		try {
			message = this.#service.webhooks.constructEvent(
				body,
				String(request.headers["stripe-signature"]),
				this.keys.messageSecret,
			);
		} catch {
			if (!this.#hasRefused)
				console.error(
					"STRIPE_WEBHOOK_SECRET has not signed a message that came as Stripe's: unless a stranger sent it, the setting is wrong",
				);
			this.#hasRefused = true;
			return end(400);
		}
		try {
			await this.#news.hear(message);
			end(200);
		} catch (error) {
			// It comes again.
			logFault(`${message.type} could not be booked:`, error);
			end(500);
		}
	}
}
