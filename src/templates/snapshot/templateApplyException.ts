/** Why a template can't be filled as it was asked. */
type TemplateApplyReason =
	"invalidTemplate" | "missingSlotFill" | "videoTooShort";

export class TemplateApplyException extends Error {
	constructor(
		readonly reason: TemplateApplyReason,
		message: string,
		/** The clip or text that it is about. */
		readonly slot?: string,
	) {
		const place = slot === undefined ? "" : `, slot=${slot}`;
		super(`TemplateApplyException(${reason}${place}): ${message}`);
	}
}
