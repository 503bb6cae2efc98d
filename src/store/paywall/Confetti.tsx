/*
 * Draws a fixed set of coloured pieces, worked out once when the module loads, so that rendering
 * again moves none of them.
 */
import styles from "./Confetti.module.css";

const colors = ["#14c6b4", "#f7b733", "#2e8bff", "#f5804e"];

/** The same numbers from 0 to 1 for the same seed. */
function* numbersFrom(seed: number): Generator<number, never> {
	let state = seed;
	for (;;) {
		// The product stays far below 2^53, so the remainder is exact. From seed 14 comes 675794,
		// which yields about 0.0003. A seed of 0 would yield 0 forever.
		state = (state * 48271) % 0x7fffffff;
		yield state / 0x7fffffff;
	}
}

const particles = (() => {
	const numbers = numbersFrom(14);
	const next = () => numbers.next().value;
	return Array.from({ length: 22 }, (_, at) => ({
		x: next(),
		y: next(),
		size: next() * 0.6 + 0.7,
		color: colors[at % colors.length],
		isRound: at % 2 === 0,
	}));
})();

/** Little things that rise behind good news; the same each time. */
export function Confetti() {
	return (
		<div className={styles.confetti} aria-hidden>
			{particles.map(({ x, y, size, color, isRound }, at) => (
				<span
					key={`${x}`}
					style={{
						insetInlineStart: `${x * 100}%`,
						insetBlockStart: `${y * 100}%`,
						scale: size,
						background: color,
						borderRadius: isRound ? "50%" : "2px",
						animationDelay: `${(-3600 * at) / particles.length}ms`,
					}}
				/>
			))}
		</div>
	);
}
