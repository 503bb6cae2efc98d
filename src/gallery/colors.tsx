import { colorRoles, cssVariableOf } from "../ui/theme/theme.ts";
import styles from "./Gallery.module.css";
import { Section } from "./Section.tsx";

export function Colors() {
	return (
		<Section title="Colours">
			<div className={styles.swatches}>
				{colorRoles.map((role) => (
					<div key={role}>
						<div
							className={styles.swatch}
							style={{ background: `var(${cssVariableOf(role)})` }}
						/>
						{role}
					</div>
				))}
			</div>
		</Section>
	);
}

const textStyles = [
	"displayLarge",
	"displayMedium",
	"displaySmall",
	"headlineLarge",
	"headlineMedium",
	"headlineSmall",
	"titleMedium",
	"titleSmall",
	"bodyLarge",
	"bodyMedium",
	"bodySmall",
	"labelLarge",
	"labelMedium",
];

export function Texts() {
	return (
		<Section title="Text styles">
			{textStyles.map((name) => (
				<p key={name} style={{ font: `var(${cssVariableOf(name)})` }}>
					{name}
				</p>
			))}
		</Section>
	);
}
