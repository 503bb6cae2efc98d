/*
 * Turns a template's status into a small chip with an icon and a label.
 */
import type { TemplateStatus } from "../../../protocol/templates/templates.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import type { IconName } from "../../ui/icons/drawings.ts";
import { Icon } from "../../ui/icons/Icon.tsx";
import styles from "./StatusChip.module.css";

/**
 * As a Record over all statuses, this stops compiling when a status is added without an icon.
 */
const icons: Record<TemplateStatus, IconName> = {
	approved: "eye",
	private: "lock",
	pending: "hourglass",
	rejected: "close",
};

/**
 * The strings are read at each call, not once when the module loads.
 */
export const statusLabel = (status: TemplateStatus) =>
	({
		approved: appStrings.statusPublic,
		private: appStrings.statusPrivate,
		pending: appStrings.statusPending,
		rejected: appStrings.statusRejected,
	})[status];

/** Whether others see a template of the user's. */
export function StatusChip({ status }: { status: TemplateStatus }) {
	return (
		<span className={styles.chip}>
			<Icon name={icons[status]} size={14} />
			{statusLabel(status)}
		</span>
	);
}
