import { useState } from "react";
import {
	longestLine,
	longestName,
	type Person,
} from "../../protocol/people.ts";
import { withoutUnseen } from "../../protocol/peoplesText.ts";
import { callCloudFunction } from "../backend/callCloudFunction.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { pickMedia } from "../media/gallery/pickMedia.ts";
import { Button } from "../ui/components/Button.tsx";
import { TextField } from "../ui/components/TextField.tsx";
import { Icon } from "../ui/icons/Icon.tsx";
import { showScreen } from "../ui/overlay/dialogs.ts";
import { showSuccessToast } from "../ui/overlay/toasts.ts";
import { useLayer } from "../ui/overlay/useLayer.ts";
import { succeeds } from "../ui/process/processUi.ts";
import { AppScreenScaffold } from "../ui/screen/AppScreenScaffold.tsx";
import { TopBar } from "../ui/screen/TopBar.tsx";
import { Avatar } from "./Avatar.tsx";
import { cropPhoto } from "./CropPhoto.tsx";
import styles from "./EditProfile.module.css";

/** Lets users change what everybody sees of them. */
export function editProfile(person: Person): void {
	void showScreen(<EditProfile person={person} />);
}

function EditProfile({ person }: { person: Person }) {
	const layer = useLayer();
	const [name, setName] = useState(person.name);
	const [line, setLine] = useState(person.line);
	/** A new one, as an address with all its bytes, or none any more. */
	const [photo, setPhoto] = useState<string | null>();
	const shown = photo === undefined ? person.photo : photo;
	const pick = async () => {
		const [file] = await pickMedia("image/*");
		const cut = file && (await cropPhoto(file));
		if (cut) setPhoto(cut);
	};
	const save = async () => {
		const isSaved = await succeeds(() =>
			callCloudFunction("people_update", {
				name: withoutUnseen(name),
				line: withoutUnseen(line),
				photo: photo === null ? null : photo?.slice(photo.indexOf(",") + 1),
			}),
		);
		if (!isSaved) return;
		layer.close();
		void showSuccessToast(appStrings.profileUpdated);
	};
	return (
		<AppScreenScaffold narrow bar={<TopBar title={appStrings.editProfile} />}>
			<form
				className={styles.page}
				onSubmit={(event) => {
					event.preventDefault();
					void save();
				}}
			>
				<div className={styles.face}>
					<button
						type="button"
						className={styles.photo}
						aria-label={appStrings.profilePhoto}
						onClick={pick}
					>
						<Avatar photo={shown} size={104} />
						<span className={styles.badge}>
							<Icon name="edit" size={18} />
						</span>
					</button>
					{shown && (
						<Button kind="plain" size="small" onClick={() => setPhoto(null)}>
							{appStrings.removePhoto}
						</Button>
					)}
				</div>
				<TextField
					label={appStrings.yourName}
					value={name}
					onChange={setName}
					maxLength={longestName}
					autoComplete="nickname"
					enterKeyHint="next"
				/>
				<TextField
					label={appStrings.bio}
					placeholder={appStrings.addShortBio}
					value={line}
					onChange={setLine}
					maxLength={longestLine}
					rows={4}
				/>
				<div className={styles.buttons}>
					<Button
						kind="tonal"
						tone="neutral"
						size="large"
						onClick={() => layer.close()}
					>
						{appStrings.cancel}
					</Button>
					<Button type="submit" size="large">
						{appStrings.save}
					</Button>
				</div>
			</form>
		</AppScreenScaffold>
	);
}
