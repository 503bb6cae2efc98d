import { Icon } from "../ui/icons/Icon.tsx";
import styles from "./Avatar.module.css";

interface AvatarProps {
	/** The address of somebody's photo. */
	photo: string | null | undefined;
	size: number;
}

/** Somebody's face in a circle, or a sign in its place. */
export function Avatar({ photo, size }: AvatarProps) {
	return (
		<span className={styles.avatar} style={{ inlineSize: size }}>
			<Icon name="profile" size={size * (size < 30 ? 0.7 : 0.45)} />
			{photo && (
				<img
					key={photo}
					src={photo}
					alt=""
					draggable={false}
					// The sign behind it serves.
					onError={({ currentTarget }) => {
						currentTarget.hidden = true;
					}}
				/>
			)}
		</span>
	);
}
