import { allIcons } from "../ui/icons/allIcons.ts";
import type { IconName } from "../ui/icons/drawings.ts";
import { Icon } from "../ui/icons/Icon.tsx";
import { iconLabelOf } from "../ui/icons/iconLabels.ts";
import styles from "./Gallery.module.css";

export function Icons() {
	return (
		<div className={styles.icons}>
			{(Object.keys(allIcons) as IconName[]).map((name) => (
				<figure key={name} className={styles.icon}>
					<Icon name={name} size={32} />
					<figcaption>
						{name}
						<small>{iconLabelOf(name)}</small>
					</figcaption>
				</figure>
			))}
		</div>
	);
}
