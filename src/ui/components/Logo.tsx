import mark from "../../../content/logo/klipora.svg";
import styles from "./Logo.module.css";

/** The app's mark with its name, in the colours of the theme. */
export function Logo({ height = 32 }: { height?: number }) {
	return (
		<span className={styles.logo} style={{ fontSize: height / 1.36 }}>
			<img src={mark} alt="" />
			<b>Klipora</b>
		</span>
	);
}
