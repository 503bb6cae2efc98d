import { useEffect, useEffectEvent, useState } from "react";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { SliderRow } from "../../../../ui/components/SliderRow.tsx";
import { amount } from "../../../../ui/valueRange.ts";

interface AmountProps {
	/** Tries the tool out; it begins at once, with half of it. */
	onValue: (value: number) => void;
	label?: string;
	first?: number;
}

/** How much of something a tool does to a face. */
export function Amount({
	onValue,
	label = appStrings.intensity,
	first = 50,
}: AmountProps) {
	const [value] = useState(() => new ValueNotifier(first));
	const begin = useEffectEvent(() => onValue(first));
	useEffect(() => {
		begin();
	}, []);
	const set = (to: number) => {
		value.value = to;
		onValue(to);
	};
	return (
		<SliderRow
			label={label}
			range={amount}
			value={value}
			onInput={set}
			onChange={set}
		/>
	);
}
