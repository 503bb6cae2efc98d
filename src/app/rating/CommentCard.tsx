import { MediaView } from "../../media/view/MediaView.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import styles from "./CommentCard.module.css";
import type { UserComment } from "./userComments.ts";

/** Above the question for a rating: what others say of the app, with the stars that they gave. */
export const CommentCard = ({ name, title, body, userImage }: UserComment) => (
	<figure className={styles.card}>
		{userImage && <MediaView path={userImage} />}
		<figcaption>
			<strong>“{title}”</strong>
			{name && (
				<span className={styles.stars}>
					{[1, 2, 3, 4, 5].map((star) => (
						<Icon key={star} name="star" size={20} />
					))}
				</span>
			)}
			<span>{body}</span>
			{name && <cite>{name}</cite>}
		</figcaption>
	</figure>
);
