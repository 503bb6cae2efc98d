/*
 * Shortens large counts for display.
 */
import { formatDecimal } from "../../ui/formatDecimal.ts";

/** 999, then 1.5K, then 12K. */
export function compactCount(count: number): string {
	if (count < 1000) return String(count);
	const thousands = count / 1000;
	// 12345 becomes 12.345 and, being over ten, gets no decimal.
	return `${formatDecimal(thousands, thousands < 10 ? 1 : 0)}K`;
}
