import { type ComponentProps, useEffect, useRef, useState } from "react";

const retryMs = 2000;

type PatientImageProps = ComponentProps<"img"> & {
	src: string;
	onError: () => void;
};

/** A picture that gets a second chance: what didn't come may just be on its way. */
export function PatientImage({ onError, ...image }: PatientImageProps) {
	const [isSecondTry, setSecondTry] = useState(false);
	const timer = useRef<number>(undefined);
	useEffect(() => () => clearTimeout(timer.current), []);
	// What is here already will not become another one.
	const mayCome = !isSecondTry && !image.src.startsWith("blob:");
	return (
		// biome-ignore lint/a11y/useAltText: whoever shows it gives one
		<img
			key={String(isSecondTry)}
			draggable={false}
			{...image}
			onError={({ currentTarget }) => {
				if (!mayCome) return onError();
				// Browsers draw a sign of their own there.
				currentTarget.style.visibility = "hidden";
				timer.current = window.setTimeout(() => setSecondTry(true), retryMs);
			}}
		/>
	);
}
