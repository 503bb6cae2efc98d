import { appStrings } from "../../l10n/appStrings.ts";
import {
	analyticsFunnelContext,
	setFunnelContext,
} from "../../platform/analytics/funnelContext.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { logInfo } from "../../platform/log/appLog.ts";
import { showErrorToast } from "../../ui/overlay/toasts.ts";
import { showPaywall } from "../paywall/showPaywall.tsx";
import { hasPremium } from "../plan/premium.ts";

/** Offers what a tool is short of; true when the user has bought something and may go on. */
export async function passGate(tool: string, price?: number): Promise<boolean> {
	logInfo("Subscription required, showing paywall");
	const { funnel, trig_feat, trig_funnel } = analyticsFunnelContext();
	setFunnelContext({ trig_feat: tool, trig_funnel: funnel });
	try {
		const placement = hasPremium() ? "plc_credits" : "plc_default";
		logAnalyticsEvent("pw_gate_show", { gate: 1, placement });
		const { bought } = await showPaywall(placement, tool, { price });
		noteGateEnd(tool, bought ? "converted" : "dismissed");
		if (!bought) void showErrorToast(appStrings.limitReached);
		return bought;
	} finally {
		setFunnelContext({ trig_feat, trig_funnel });
	}
}

/** How it went on for somebody who was asked to pay for a tool. */
export const noteGateEnd = (
	tool: string,
	result: "converted" | "had_quota" | "dismissed",
): void =>
	logAnalyticsEvent("gate_feat_done", {
		source_feature: tool,
		pre_revenue: "true",
		gate_result: result,
	});
