import type { PaidTool } from "../../../protocol/store.ts";
import { agreesToDiscard } from "../../jobs/agreesToDiscard.ts";
import { agreesToStop } from "../../jobs/agreesToStop.ts";
import { setCurrentFeature } from "../../platform/analytics/currentFeature.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import type { Payment } from "../../store/credits/openPayments.ts";
import { mayCost, payForTool } from "../../store/credits/payForTool.ts";
import { say } from "../../ui/overlay/said.ts";
import { handleProcessUiError } from "../../ui/process/processUi.ts";
import { editUi } from "../editUi.ts";
import type { PanelTool, Trial } from "./tool.ts";

/** What can be taken back, and done again. */
export interface Steps {
	readonly canUndo: ValueNotifier<boolean>;
	readonly canRedo: ValueNotifier<boolean>;
	undo(): unknown;
	redo(): unknown;
}

/** What only the panel of the open tool knows; hooks of the same names hand it over. */
export interface PanelsWord {
	/**
	 * What the tool still has to do before ✓ can keep all that it shows. When that gives
	 * false, the tool stays open: the user knows why.
	 */
	beforeKeep?: () => Promise<unknown>;
	/**
	 * Begins what ✓ has asked for and what goes on beside the editing. False when nothing has
	 * come of it: what was paid comes back then, as after a failure.
	 */
	whenKept?: () => Promise<unknown>;
	/** Whether turning away keeps the change, where that depends on what was done. */
	keepsOnLeave?: () => boolean;
}

/**
 * Which tool of an editor is open, and how it ends. At most one is; whatever else is
 * edited meanwhile (a download that ends, a job) goes beneath its trial.
 */
export class Toolbox<E, Tool extends PanelTool<E> = PanelTool<E>>
	implements PanelsWord
{
	readonly open = new ValueNotifier<Tool | undefined>(undefined);
	/** The group of tools that the bar shows instead of all groups. */
	readonly group = new ValueNotifier<string | undefined>(undefined);
	/** Lies over the picture, for what the open tool shows there (see `OnPicture`). */
	readonly picture = new ValueNotifier<HTMLElement | null>(null);
	/** Single steps within the open tool, for the editor's own buttons; most tools have none. */
	readonly steps = new ValueNotifier<Steps | undefined>(undefined);
	/** Whether the open tool has anything to keep. */
	readonly isChanged = new ValueNotifier(false);
	/** Whether ✓ begins work that may have a price (see `useWhenKept`). */
	readonly isWanted = new ValueNotifier(false);
	/** What the open tool does is still being worked out: it can't be kept yet. */
	readonly isWorking = new ValueNotifier(false);
	/** What ✓ costs, in credits, which stands beside it. */
	readonly price = new ValueNotifier(0);
	/** What the open tool asks the user to do (see `useHint`). */
	readonly hint = new ValueNotifier<string | undefined>(undefined);
	/** Why the open tool has not done what was asked of it, until the user does the next thing. */
	readonly refusal = new ValueNotifier<string | undefined>(undefined);

	beforeKeep?: PanelsWord["beforeKeep"];
	whenKept?: PanelsWord["whenKept"];
	keepsOnLeave?: PanelsWord["keepsOnLeave"];

	#trial?: Trial;
	#isPaying = false;
	#stopListening = () => {};

	constructor(
		private readonly editor: E,
		private readonly begin: (tool: Tool) => Trial,
	) {
		this.open.listen(() => setCurrentFeature(this.open.value?.name));
		this.isWorking.listen(() => {
			if (this.isWorking.value) this.refusal.value = undefined;
		});
	}

	/** Says in the open tool's panel why it can't do what was asked of it. */
	refuse(reason: string): void {
		this.refusal.value = reason;
		say(reason);
	}

	/** Opens a tool; the one that was open ends. A second time, it closes the tool. */
	toggle(tool: Tool): void {
		const wasOpen = this.open.value === tool;
		if (!this.leave() || wasOpen) return;
		const trial = this.begin(tool);
		this.#trial = trial;
		this.#stopListening = trial.isChanged.listen(() => {
			this.isChanged.value = trial.isChanged.value;
		});
		this.isChanged.value = trial.isChanged.value;
		this.open.value = tool;
	}

	/** What the open tool waits for; nothing once it is closed: another one may be open by then. */
	async whileOpen<Result>(
		coming: Promise<Result>,
	): Promise<Result | undefined> {
		const trial = this.#trial;
		const result = await coming;
		return trial && trial === this.#trial ? result : undefined;
	}

	/** The user's ✓: keeps what the open tool shows, also what is still being worked out. */
	async finish(): Promise<void> {
		const trial = this.#trial;
		const isReady = !this.beforeKeep || (await this.beforeKeep()) !== false;
		if (!isReady || this.#trial !== trial) return;
		await this.#payAndKeep(this.price.value);
	}

	/** The tool stays open until its price is paid, if there is one, and when it isn't. */
	async #payAndKeep(seenPrice?: number): Promise<void> {
		const trial = this.#trial;
		const paidAs = this.#paidAs;
		if (!paidAs) return this.keep();
		if (this.#isPaying) return;
		this.#isPaying = true;
		this.isWorking.value = true;
		const payment = await payForTool(paidAs, seenPrice);
		this.isWorking.value = false;
		this.#isPaying = false;
		if (this.#trial !== trial) payment?.giveBack();
		else if (payment) this.keep(payment);
	}

	/** What keeping the change may have to be paid as. */
	get #paidAs(): PaidTool | undefined {
		const { value: isAsked } = this.whenKept ? this.isWanted : this.isChanged;
		const paidAs = isAsked ? this.open.value?.paidAs : undefined;
		return paidAs && mayCost() ? paidAs : undefined;
	}

	/** Closes the open tool and keeps what it changed. */
	keep(payment?: Payment): void {
		const begin = this.whenKept;
		this.#logEnd("sm_edit_confirm");
		const trial = this.#close();
		if (!trial) return;
		// At once: the panel goes, with all that was chosen there.
		const work = begin?.();
		const settle = async (done: Promise<unknown>) => {
			try {
				if ((await done) === false) payment?.giveBack();
				else payment?.kept();
			} catch (error) {
				payment?.giveBack();
				throw error;
			}
		};
		if (work) settle(work).catch(handleProcessUiError);
		void editUi(() => (work ? trial.keep() : settle(trial.keep())));
	}

	/** The user's ✕: drops the change, after asking where that can't be had again for nothing. */
	async cancel(): Promise<void> {
		const trial = this.#trial;
		const agrees = trial?.isDear?.() ? agreesToDiscard() : agreesToStop();
		const isSure = agrees === true || (await agrees);
		if (isSure && this.#trial === trial) this.drop();
	}

	/** Closes the open tool as if it had never been open. */
	drop(): void {
		// At once: a panel that goes keeps what it was about to make.
		const dropped = this.open.value?.onDrop?.(this.editor);
		this.#logEnd("sm_edit_skip");
		const trial = this.#close();
		if (trial)
			void editUi(async () => {
				if (dropped) await dropped;
				await trial.drop();
			});
	}

	/**
	 * The user turns to another tool, or goes back: the tool knows what that means. False when
	 * it stays open, because what it keeps has still to be paid.
	 */
	leave(): boolean {
		const trial = this.#trial;
		if (!this.#keeps && !trial?.isDear?.()) {
			trial?.leaveWork?.();
			this.drop();
			return true;
		}
		trial?.withdrawOffer?.();
		if (this.#paidAs) {
			void this.#payAndKeep();
			return false;
		}
		trial?.leaveWork?.();
		this.keep();
		return true;
	}

	get #keeps(): boolean {
		return this.keepsOnLeave?.() ?? this.open.value?.keepsOnLeave ?? false;
	}

	/** Whether turning away keeps the change, and nobody has to pay for it. */
	get isKeptOnLeave(): boolean {
		return this.#keeps && !this.#paidAs;
	}

	#logEnd(event: string): void {
		const name = this.open.value?.name;
		if (name) logAnalyticsEvent(event, { name });
	}

	#close(): Trial | undefined {
		const trial = this.#trial;
		this.#trial = undefined;
		this.#stopListening();
		this.open.value = undefined;
		this.refusal.value = undefined;
		this.isChanged.value = false;
		return trial;
	}
}
