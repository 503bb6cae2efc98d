/*
 * Imitates Stripe's HTTP interface in memory. A request goes through the server to answer, which
 * picks an entry from a table by method and path, or else gives back the stored thing; the test
 * plays the other side with pay, renew, refund and the like. Both work on the same objects in one
 * map, so what a test does shows in the next request. What happens is also queued as messages,
 * which the test takes, signs and delivers itself, and listed for a server that asks for past
 * events.
 */
import { randomUUID } from "node:crypto";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { text } from "node:stream/consumers";
import Stripe from "stripe";
import type { PaymentKeys } from "../settings.ts";

type Thing = { id: string; object: string } & Record<string, unknown>;

/** What, which one and what happens to it, as in "/v1/checkout/sessions/session_1/expire". */
const addressParts =
	/^\/v1\/((?:checkout\/|billing_portal\/)?\w+)(?:\/([^/]+))?(\/\w+)?$/;

const daySec = 24 * 3600;
/**
 * In whole seconds, as Stripe's timestamps are, not in the milliseconds of Date.now.
 */
const now = () => Math.floor(Date.now() / 1000);

/**
 * A payment service that runs here and speaks as the real one does, as far as our server
 * asks. What happens there is done by the test, which also carries its messages.
 */
export async function startPaymentService() {
	// By id, and of all kinds together; all tells them apart by their object field.
	const things = new Map<string, Thing>();
	// By idempotency key, what a POST was answered with, so that repeating it makes nothing twice.
	const answered = new Map<string, Thing>();
	/** What it would tell, each as it was when it happened. */
	const messages: string[] = [];
	/** All of that, the newest first. */
	const told: Thing[] = [];

	// The map holds the very object that is returned, so callers may go on filling it in and need
	// not store it again.
	function make(object: string, values: Record<string, unknown>): Thing {
		const thing = { id: `${object}_${randomUUID()}`, object, ...values };
		things.set(thing.id, thing);
		return thing;
	}

	// Turning the event into text at once freezes it: later changes to the thing reach neither the
	// message nor the copy in told, which is parsed from that text. Whatever a message should
	// contain must therefore be set before this is called.
	function tell(type: string, object: Thing): void {
		const event = { id: `evt_${randomUUID()}`, object: "event", type };
		const message = JSON.stringify({ ...event, data: { object } });
		messages.push(message);
		told.unshift({ ...JSON.parse(message), created: now() });
	}

	// The cast hides that an unknown id gives undefined; change then throws in Object.assign.
	const find = (id: unknown) => things.get(String(id)) as Thing;
	const all = (object: string) =>
		[...things.values()].filter((thing) => thing.object === object);

	// Changes the stored thing in place and only then tells of it, so the message shows the new
	// values.
	function change(id: unknown, type: string, values: object): Thing {
		const thing = Object.assign(find(id), values);
		tell(type, thing);
		return thing;
	}

	// The payment holds its whole charge, but the charge names the payment only by id. With
	// objects both ways they would form a circle, which JSON.stringify refuses.
	function takeMoney(
		amount: number,
		metadata: object,
		customer?: unknown,
	): Thing {
		const charge = make("charge", {
			amount,
			amount_refunded: 0,
			disputed: false,
		});
		const payment = make("payment_intent", {
			status: "succeeded",
			latest_charge: charge,
			metadata,
			customer,
		});
		charge.payment_intent = payment.id;
		tell("charge.succeeded", charge);
		return payment;
	}

	// An amount of 0, as at the start of a trial, takes no money: the invoice is still paid and
	// told of, but its list of payments is empty.
	function payInvoice(subscription: Thing, amount: number): Thing {
		const payment = amount ? takeMoney(amount, {}) : undefined;
		const invoice = make("invoice", {
			status: "paid",
			total: amount,
			customer: subscription.customer,
			parent: {
				subscription_details: {
					subscription: subscription.id,
					metadata: subscription.metadata,
				},
			},
		});
		// The entry needs the invoice's id and the invoice needs the entry, so the invoice is made
		// first and gets its payments afterwards, still before it is told.
		const payments = payment
			? [
					make("invoice_payment", {
						invoice: invoice.id,
						status: "paid",
						payment: { type: "payment_intent", payment_intent: payment.id },
					}),
				]
			: [];
		invoice.payments = { object: "list", data: payments };
		subscription.latest_invoice = invoice.id;
		tell("invoice.paid", invoice);
		return invoice;
	}

	// Times are in seconds: 30 days from 1,000 end at 1,000 + 30 * 86,400 = 2,593,000. The result
	// is spread into a plan and replaces its items as a whole.
	const period = (from: number, days: number) => ({
		items: {
			object: "list",
			data: [
				{
					current_period_start: from,
					current_period_end: from + days * daySec,
				},
			],
		},
	});

	type Answer = (said: URLSearchParams, id: string) => Thing;

	/** What is asked for in other ways than by its id, which is "*" here. */
	const answers: Record<string, Answer> = {
		"POST customers": (said) => make("customer", { email: said.get("email") }),
		"GET customers": (said) =>
			list(all("customer").filter(({ email }) => email === said.get("email"))),
		"GET events": (said) => {
			// Without this parameter Number(null) gives 0, and every event is listed. The filter
			// keeps the order of told, newest first.
			const from = Number(said.get("created[gte]"));
			return list(told.filter(({ created }) => Number(created) >= from));
		},
		"GET checkout/sessions": (said) =>
			list(
				all("checkout.session").filter(
					({ customer, status }) =>
						customer === said.get("customer") && status === said.get("status"),
				),
			),
		"DELETE customers/*": (_, id) => {
			// Plans end before their customer goes, each with its own message. They stay in the
			// map as canceled and can still be looked up.
			for (const plan of all("subscription"))
				if (plan.customer === id) service.end(plan.id);
			things.delete(id);
			return { id, object: "customer", deleted: true };
		},
		"POST billing_portal/sessions": () =>
			make("portal", { url: "https://pay/me" }),
		"POST checkout/sessions": (said) =>
			make("checkout.session", {
				url: `https://pay/${randomUUID()}`,
				status: "open",
				payment_status: "unpaid",
				mode: said.get("mode"),
				customer: said.get("customer"),
				amount: Number(said.get("line_items[0][price_data][unit_amount]")),
				trialDays: Number(said.get("subscription_data[trial_period_days]")),
				metadata: {
					purchase: said.get("metadata[purchase]"),
					owner: said.get("metadata[owner]"),
					product: said.get("metadata[product]"),
					remindIn: said.get("subscription_data[metadata][remindIn]"),
				},
			}),
		"POST checkout/sessions/*/expire": (_, id) => {
			// A page that was paid or has expired can't expire again; the error reaches the caller
			// as a 404.
			if (find(id).status !== "open") throw new Error("It is not open");
			return change(id, "checkout.session.expired", { status: "expired" });
		},
		"POST subscriptions/*": (said, id) =>
			change(id, "customer.subscription.updated", {
				cancel_at_period_end: said.get("cancel_at_period_end") === "true",
			}),
		"DELETE subscriptions/*": (_, id) => service.end(id),
		"GET invoice_payments": (said) => {
			const paid = said.get("payment[payment_intent]");
			return list(
				all("invoice_payment").filter(
					({ payment }) => (payment as Thing).payment_intent === paid,
				),
			);
		},
		"GET disputes": (said) => ofPayment("dispute", said),
		"GET refunds": (said) => ofPayment("refund", said),
	};

	function answer(method: string, path: string, said: URLSearchParams): Thing {
		const [, kind = "", id = "", verb = ""] = addressParts.exec(path) ?? [];
		// A test can use this id to meet an error with another code than that of a missing thing.
		// It comes before the lookup, which would otherwise refuse the id as unknown.
		if (id === "held") throw Object.assign(new Error("Not now"), { code: id });
		if (id && !things.has(id)) throw new Error(`No such ${kind}`);
		const asked = `${method} ${kind}${id && "/*"}${verb}`;
		return answers[asked]?.(said, id) ?? find(id);
	}

	const list = (data: Thing[]): Thing => ({ id: "", object: "list", data });

	function ofPayment(object: string, said: URLSearchParams): Thing {
		const paid = said.get("payment_intent");
		return list(
			all(object).filter(({ payment_intent }) => payment_intent === paid),
		);
	}

	const server = createServer(async (request, response) => {
		const { pathname, searchParams } = new URL(request.url ?? "", "http://a");
		const body = await text(request).catch(() => undefined);
		// The server was closed while it still sent.
		if (body === undefined) return;
		// Parameters may come in the address or in a form. If a name is in both, get finds the one
		// from the address, as that comes first.
		const said = new URLSearchParams([
			...searchParams,
			...new URLSearchParams(body),
		]);
		// Without the header a random key stands in, which matches no earlier request.
		const key = String(request.headers["idempotency-key"] ?? randomUUID());
		const isPost = request.method === "POST";
		try {
			const thing =
				(isPost && answered.get(key)) ||
				answer(request.method ?? "", pathname, said);
			// Reached only if answer didn't throw, so a refused POST can be tried again with the
			// same key. What is kept is the live object, so a repeated request shows it as it is
			// by then.
			if (isPost) answered.set(key, thing);
			response.end(JSON.stringify(thing));
		} catch (error) {
			const { code = "resource_missing" } = error as { code?: string };
			const told = { code, message: String(error) };
			response
				.writeHead(404, { "content-type": "application/json" })
				.end(JSON.stringify({ error: told }));
		}
	}).listen(0, "127.0.0.1");
	// Port 0 lets the system choose a free one, which is known only once the server listens.
	await new Promise((listening) => server.once("listening", listening));
	const { port } = server.address() as AddressInfo;
	const keys: PaymentKeys = {
		key: "sk_test",
		messageSecret: "whsec_test",
		address: `http://127.0.0.1:${port}`,
	};

	const service = {
		keys,
		/** Those that nobody has carried yet. */
		takeMessages: () => messages.splice(0),
		/** What a message is signed with, so many seconds ago. */
		sign: (payload: string, secret = keys.messageSecret, agoSec = 0) =>
			Stripe.webhooks.generateTestHeaderString({
				payload,
				secret,
				timestamp: now() - agoSec,
			}),
		/** Pays what a page asks for; the answer names what was paid, or the plan. */
		pay(page: string): Thing {
			// An unknown page has no session, and is refused just like one that is no longer open.
			const session = all("checkout.session").find(({ url }) => url === page);
			if (session?.status !== "open") throw new Error("The page is closed");
			const { metadata, amount, trialDays, customer } = session as Thing & {
				metadata: object;
				amount: number;
				trialDays: number;
			};
			const paid = { status: "complete", payment_status: "paid" };
			// A single purchase: the session learns its payment before the change, so that the
			// message about its completion names it.
			if (session.mode === "payment") {
				const payment = takeMoney(amount, metadata, customer);
				Object.assign(session, { payment_intent: payment.id });
				change(session.id, "checkout.session.completed", paid);
				return payment;
			}
			// A plan: with 7 trial days it is "trialing", its period ends after 7 days and its
			// first invoice is over 0. Without a trial trialDays is 0, so it is "active" for 30
			// days and the full amount is taken. The messages come in the order plan, charge if
			// there is one, invoice, session.
			const start = now();
			const plan = make("subscription", {
				...period(start, trialDays || 30),
				status: trialDays ? "trialing" : "active",
				trial_start: trialDays ? start : null,
				trial_end: trialDays ? start + trialDays * daySec : null,
				start_date: start,
				cancel_at_period_end: false,
				cancel_at: null,
				ended_at: null,
				customer,
				amount,
				metadata,
			});
			tell("customer.subscription.created", plan);
			const invoice = payInvoice(plan, trialDays ? 0 : amount);
			const bought = { subscription: plan.id, invoice: invoice.id };
			change(session.id, "checkout.session.completed", { ...paid, ...bought });
			return plan;
		},
		/** The next time of a plan begins, and is paid or not. */
		renew(id: string, isPaid = true): Thing | undefined {
			const plan = find(id);
			// Told before any payment, with no latest invoice. If it is paid, payInvoice then
			// fills that in on the same object; if not, it stays null and the plan is past due.
			change(id, "customer.subscription.updated", {
				...period(now(), 30),
				status: isPaid ? "active" : "past_due",
				latest_invoice: null,
			});
			return isPaid ? payInvoice(plan, Number(plan.amount)) : undefined;
		},
		end: (id: string) =>
			change(id, "customer.subscription.deleted", {
				status: "canceled",
				ended_at: now(),
			}),
		/** Lets so many days go by for a plan. */
		wait(id: string, days: number): void {
			// The clock stays as it is, and the period moves into the past instead. After 10 days
			// a period from today to day 30 runs from day -10 to day 20, with its length
			// unchanged.
			const { data } = find(id).items as { data: Record<string, number>[] };
			const [time = {}] = data;
			const shift = (key: string) => Number(time[key]) - days * daySec;
			const from = shift("current_period_start");
			const length = shift("current_period_end") - from;
			change(
				id,
				"customer.subscription.updated",
				period(from, length / daySec),
			);
		},
		/** Forgets somebody, as when its operator deletes them by hand. */
		forget: (id: string) => things.delete(id),
		/** Gives back a share of what was paid for a thing. */
		refund(paid: Thing, share: number): Thing {
			// A share of 0.5 of 1,000 gives back 500. The message about the charge is queued
			// before the refund itself exists.
			const charge = chargeOf(paid);
			const { payment_intent } = charge;
			const amount = Number(charge.amount) * share;
			change(charge.id, "charge.refunded", { amount_refunded: amount });
			return make("refund", { payment_intent, amount, status: "succeeded" });
		},
		/** The bank could not pay it out after all. */
		failRefund: (refund: Thing) =>
			change(refund.id, "refund.failed", { status: "failed" }),
		/** Somebody has their bank take the money back. */
		dispute(paid: Thing): Thing {
			const charge = chargeOf(paid);
			const { payment_intent } = charge;
			// Set without a message of its own; whoever looks up the payment sees it, since that
			// holds this same charge.
			charge.disputed = true;
			const dispute = make("dispute", { payment_intent, status: "lost" });
			tell("charge.dispute.created", dispute);
			return dispute;
		},
		win: (dispute: Thing) =>
			change(dispute.id, "charge.dispute.closed", { status: "won" }),
		isKnown: (id: string) => things.has(id),
		close(): void {
			// Connections that clients keep alive would otherwise hold the server open.
			server.closeAllConnections();
			server.close();
		},
	};

	// Takes a payment, which holds its charge, or an invoice, which leads there through the first
	// entry of its payments. A plan has neither, so its invoice must be given. An invoice over 0
	// gives undefined, on which refund and dispute throw.
	function chargeOf(paid: Thing): Thing {
		const [ofPlan] =
			(paid.payments as { data: { payment: Thing }[] } | undefined)?.data ?? [];
		const payment = ofPlan ? find(ofPlan.payment.payment_intent) : paid;
		return payment.latest_charge as Thing;
	}

	return service;
}

export type TestPaymentService = Awaited<
	ReturnType<typeof startPaymentService>
>;
