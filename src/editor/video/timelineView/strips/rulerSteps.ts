/** Half minutes are further apart than phones are wide: there are numbers between them. */
const steps = [
	{ from: 150, labelSec: 1, numberSec: 1, tickSec: 0.25 },
	{ from: 60, labelSec: 1, numberSec: 1, tickSec: 0.5 },
	{ from: 20, labelSec: 5, numberSec: 5, tickSec: 1 },
	{ from: 7, labelSec: 30, numberSec: 10, tickSec: 5 },
	{ from: 0, labelSec: 60, numberSec: 60, tickSec: 10 },
] as const;

export function rulerSteps(pixelsPerSecond: number) {
	return steps.find(({ from }) => pixelsPerSecond >= from) ?? steps[4];
}

/** Minutes and seconds, such as 1:05. */
export function rulerLabel(timeSec: number): string {
	const seconds = Math.round(timeSec);
	const rest = String(seconds % 60).padStart(2, "0");
	return `${Math.floor(seconds / 60)}:${rest}`;
}
