/*
 * Draws a button that can be dragged about and that opens the console when tapped. DebugButton
 * decides whether it is there, Floating handles the pointer. Pressing, moving and releasing set
 * the place, and the click that may follow counts as a tap only if nothing was dragged. The place
 * is stored on release and read back when Floating mounts again.
 */
import { useRef, useState } from "react";
import { balanceOf, useCredit } from "../account/credit.ts";
import { debugSettings } from "../platform/preferences/stores.ts";
import { hasPremium } from "../store/plan/premium.ts";
import { Icon } from "../ui/icons/Icon.tsx";
import { layers } from "../ui/overlay/layerStack.ts";
import { routeNameOf } from "../ui/routes/appPage.ts";
import { useNotifier, useValue } from "../ui/useNotifier.ts";
import { isConsoleOn } from "./consoleSwitch.ts";
import styles from "./DebugButton.module.css";
import { LogCounts } from "./LogCounts.tsx";

/** The button never leaves the screen by more than this. */
const size = 60;
const consoleRoute = routeNameOf("page_debug");
const doubleTapMs = 250;

/**
 * Keeps the whole button on the screen: with a length of 400, 380 becomes 340 and -15 becomes 0.
 */
const within = (value: number, length: number) =>
	Math.max(0, Math.min(value, length - size));

interface DebugButtonProps {
	onOpen: (openLogViewer: boolean) => void;
}

/** Floats over every screen while the console is on. */
export function DebugButton(props: DebugButtonProps) {
	useNotifier(layers);
	const isOn = useValue(isConsoleOn);
	// There it would only lie over what one reads.
	const isInConsole = layers.open.some(
		({ options }) => options.name === consoleRoute,
	);
	return isOn && !isInConsole && <Floating {...props} />;
}

function Floating({ onOpen }: DebugButtonProps) {
	// Passed uncalled, so the settings are read at mounting and not on every redraw.
	const [place, setPlace] = useState(storedPlace);
	const [isDragged, setDragged] = useState(false);
	// Where inside the button the pointer went down; undefined while nothing is pressed.
	const down = useRef<{ x: number; y: number }>(undefined);
	/** A mouse clicks at the end of a drag, a finger doesn't. */
	const hasMoved = useRef(false);
	const tapped = useRef<ReturnType<typeof setTimeout>>(undefined);
	const credit = useCredit();
	const credits = credit ? balanceOf(credit) : 0;

	/** A second tap leads straight to the log. */
	const tap = () => {
		// A waiting timer means that the last tap was less than doubleTapMs ago. The first tap
		// can't open anything at once, as it isn't known yet whether another follows.
		const isSecond = tapped.current !== undefined;
		clearTimeout(tapped.current);
		tapped.current = undefined;
		if (isSecond) onOpen(true);
		else
			tapped.current = setTimeout(() => {
				// Without this the next tap, however late, would pass for a second one.
				tapped.current = undefined;
				onOpen(false);
			}, doubleTapMs);
	};

	const drop = () => {
		down.current = undefined;
		// A plain tap ends here and stores nothing.
		if (!isDragged) return;
		setDragged(false);
		const dropped = {
			x: within(place.x, innerWidth),
			y: within(place.y, innerHeight),
		};
		// During the drag the place may lie beyond the edge; it is pulled back only now.
		setPlace(dropped);
		void debugSettings.setDoublePreference("debugFabX", dropped.x);
		void debugSettings.setDoublePreference("debugFabY", dropped.y);
	};

	return (
		<button
			type="button"
			className={styles.button}
			style={{ left: place.x, top: place.y }}
			aria-label="Debug"
			data-dragged={isDragged || undefined}
			onPointerDown={(event) => {
				// Moves keep coming to the button even when the pointer gets ahead of it.
				event.currentTarget.setPointerCapture(event.pointerId);
				hasMoved.current = false;
				down.current = {
					x: event.clientX - place.x,
					y: event.clientY - place.y,
				};
			}}
			onPointerMove={({ clientX, clientY }) => {
				// A mouse also moves over the button without being pressed.
				if (!down.current) return;
				const x = clientX - down.current.x;
				const y = clientY - down.current.y;
				// A shaky tap is no drag: 5 px across and 5 down make about 7.1 and are ignored.
				// Once dragging, smaller steps count too.
				if (!isDragged && Math.hypot(x - place.x, y - place.y) < 8) return;
				hasMoved.current = true;
				setDragged(true);
				setPlace({ x, y });
			}}
			onPointerUp={drop}
			onPointerCancel={drop}
			onClick={() => {
				// The click comes after drop has already ended the drag, so isDragged couldn't
				// tell here.
				if (!hasMoved.current) tap();
				hasMoved.current = false;
			}}
		>
			<span className={styles.bug}>
				<Icon name="bug" />
			</span>
			<span className={styles.badges}>
				<LogCounts />
			</span>
			<span className={styles.badges}>
				<span className={styles.badge} style={{ background: "#00bcd4" }}>
					<Icon name="star" size={9} />
					{credits < 10_000 ? credits : "9999+"}
				</span>
				<span
					className={styles.badge}
					style={{ background: hasPremium() ? "#ffc107" : "#bdbdbd" }}
				>
					{hasPremium() ? "PRO" : "FREE"}
				</span>
			</span>
		</button>
	);
}

function storedPlace() {
	const x = debugSettings.getDoublePreference("debugFabX");
	const y = debugSettings.getDoublePreference("debugFabY");
	// Both numbers are needed; a stored 0 is a valid place, hence the test for undefined.
	return x === undefined || y === undefined ? { x: 20, y: 100 } : { x, y };
}
