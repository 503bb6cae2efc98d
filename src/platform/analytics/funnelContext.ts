/** Where the user is, as every analytics event tells it. */
interface FunnelContext {
	/** The way that the user is on ("export", "template"). */
	funnel?: string;
	/** The feature in use. */
	feat?: string;
	/** What led to the question for a purchase, while that is open. */
	trig_feat?: string;
	trig_funnel?: string;
}

const context: FunnelContext = {};

export function setFunnelContext(changes: FunnelContext): void {
	Object.assign(context, changes);
}

/** The parts that are set. */
export function analyticsFunnelContext(): Record<string, string> {
	return Object.fromEntries(
		Object.entries(context).filter(([, value]) => value !== undefined),
	);
}
