/*
 * Draws the top of a profile from a person that may still be unknown or gone: photo, name, line,
 * counts and the month of joining, then whatever the caller adds.
 */
import type { ReactNode } from "react";
import type { Person } from "../../../protocol/people.ts";
import { appLanguage } from "../../l10n/appLocale.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { Avatar } from "../../people/Avatar.tsx";
import { Icon } from "../../ui/icons/Icon.tsx";
import { compactCount } from "../feed/compactCount.ts";
import styles from "./ProfileHeader.module.css";

interface ProfileHeaderProps {
	/** Nothing until it is known, null when there is nobody any more. */
	person: Person | null | undefined;
	/**
	 * Shown below the facts in each state of `person`, so the caller has to handle one that is
	 * missing.
	 */
	children?: ReactNode;
}

/** Who somebody is, and how others like their templates. */
export function ProfileHeader({ person, children }: ProfileHeaderProps) {
	// It has its room before it is known.
	const name = person === undefined ? "\u00a0" : person?.name || "—";
	// `undefined` leaves a no-break space as the name, while `null` or an empty name gives a dash.
	// The paragraph of facts stays in both cases, only without content.
	return (
		<section className={styles.header}>
			<Avatar photo={person?.photo} size={96} />
			<h2 dir="auto">{name}</h2>
			{person?.line && (
				<p className={styles.line} dir="auto">
					{person.line}
				</p>
			)}
			<p className={styles.facts}>
				{person && (
					<>
						<span title={appStrings.templates}>
							<Icon name="templatesAppBar" size={18} />
							{compactCount(person.templateCount)}
						</span>
						<span title={appStrings.like}>
							<Icon name="heart" size={18} />
							{compactCount(person.likeCount)}
						</span>
						<span>{appStrings.memberSince({ date: monthOf(person) })}</span>
					</>
				)}
			</p>
			{children}
		</section>
	);
}

/**
 * Month and year in the app's language, such as "May 2024" in English, by the time zone of the
 * device.
 */
const monthOf = ({ joinedAt }: Person) =>
	new Date(joinedAt).toLocaleDateString(appLanguage(), {
		year: "numeric",
		month: "long",
	});
