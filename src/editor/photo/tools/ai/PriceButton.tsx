import { creditsFor, type JobRoute } from "../../../../../protocol/jobs.ts";
import { welcomeGift } from "../../../../account/accountFlow.ts";
import { whoDoes } from "../../../../jobs/whoDoes.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { Button } from "../../../../ui/components/Button.tsx";
import { Icon } from "../../../../ui/icons/Icon.tsx";
import styles from "./PriceButton.module.css";

interface PriceButtonProps {
	/** The work that it begins. */
	route: JobRoute;
	disabled?: boolean;
	onClick: () => void;
}

/** Begins some work, and says what that costs where it does. */
export function PriceButton({ route, disabled, onClick }: PriceButtonProps) {
	const isFree = whoDoes(route) === "phone" || !welcomeGift();
	return (
		<Button disabled={disabled} onClick={onClick}>
			{appStrings.apply}
			{!isFree && (
				<span className={styles.price}>
					<Icon name="lightning" size={16} />
					{creditsFor(route)}
				</span>
			)}
		</Button>
	);
}
