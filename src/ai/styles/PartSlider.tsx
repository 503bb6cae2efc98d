/*
 * Lets the user set start and end of a part of a film. The slider works in shares from 0 to 1, the
 * screen outside in seconds, and the conversion happens here on the way in and out.
 */
import { useState } from "react";
import type { Part } from "../../home/styles/styleProject.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { RangeSlider } from "../../ui/components/RangeSlider.tsx";
import { formatMinutesSeconds } from "../../ui/formatMinutesSeconds.ts";
import styles from "./PartSlider.module.css";

interface PartSliderProps {
	/** Of the whole film. */
	seconds: number;
	value: Part;
	longestSec?: number;
	/** The finger is up. */
	onChange: (part: Part) => void;
}

/**
 * In a film of 20 seconds the slider gets 0.05 as its shortest share.
 */
const shortestSec = 1;

/** Which part of a film is meant. */
export function PartSlider({
	seconds,
	value,
	longestSec = seconds,
	onChange,
}: PartSliderProps) {
	// The part under the finger, which goes before value until release; onInput sets it and the
	// parent hears nothing yet.
	const [held, setHeld] = useState<Part>();
	const [fromSec, toSec] = held ?? value;
	return (
		<div className={styles.part}>
			<span>{formatMinutesSeconds(fromSec)}</span>
			<RangeSlider
				labels={[appStrings.clipStart, appStrings.clipEnd]}
				value={[fromSec / seconds, toSec / seconds]}
				shortest={shortestSec / seconds}
				longest={longestSec / seconds}
				format={(share) => formatMinutesSeconds(share * seconds)}
				onInput={([from, to]) => setHeld([from * seconds, to * seconds])}
				onChange={([from, to]) => {
					setHeld(undefined);
					onChange([from * seconds, to * seconds]);
				}}
			/>
			<span>{formatMinutesSeconds(toSec)}</span>
		</div>
	);
}
