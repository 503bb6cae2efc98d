import { useState } from "react";
import { Button } from "../ui/components/Button.tsx";
import { IconButton } from "../ui/components/IconButton.tsx";
import { ListRow } from "../ui/components/ListRow.tsx";
import { Slider } from "../ui/components/Slider.tsx";
import { Spinner } from "../ui/components/Spinner.tsx";
import { Switch } from "../ui/components/Switch.tsx";
import { TextField } from "../ui/components/TextField.tsx";
import styles from "./Gallery.module.css";
import { Line, Section } from "./Section.tsx";

export function Buttons() {
	return (
		<Section title="Buttons">
			<Line>
				<Button>Export</Button>
				<Button kind="tonal">Duplicate</Button>
				<Button kind="outlined">Preview</Button>
				<Button kind="plain">Skip</Button>
			</Line>
			<Line>
				<Button icon="save">Save</Button>
				<Button busy>Save</Button>
				<Button disabled>Save</Button>
				<Button kind="plain" disabled>
					Skip
				</Button>
			</Line>
			<Line>
				<Button tone="danger">Delete</Button>
				<Button tone="danger" kind="plain">
					Delete
				</Button>
				<Button tone="neutral">Continue</Button>
				<Button tone="neutral" kind="outlined">
					Later
				</Button>
			</Line>
			<Button size="large" wide icon="add">
				New project
			</Button>
			<Line>
				<Button size="small">Small</Button>
				<Button size="small" kind="tonal" icon="lightning">
					12
				</Button>
				<IconButton icon="back_arrow" label="Back" />
				<IconButton icon="share" label="Share" kind="tonal" />
				<IconButton icon="done" label="Done" kind="filled" />
				<IconButton icon="playButton" label="Play" kind="overlay" />
				<IconButton icon="sun" label="Light" selected />
				<IconButton icon="deleteItem" label="Delete" disabled />
			</Line>
		</Section>
	);
}

export function Inputs() {
	const [name, setName] = useState("Summer in Lisbon");
	const [mail, setMail] = useState("anna@");
	const [on, setOn] = useState(true);
	return (
		<Section title="Inputs">
			<TextField label="Name" value={name} onChange={setName} />
			<TextField
				label="E-mail"
				value={mail}
				onChange={setMail}
				error="Please enter a valid email address"
			/>
			<TextField
				icon="search"
				placeholder="Search"
				value=""
				onChange={() => {}}
			/>
			<Line>
				<Switch label="On" on={on} onChange={setOn} />
				<Switch label="Off" on={!on} onChange={(off) => setOn(!off)} />
				<Switch label="Disabled" on disabled onChange={setOn} />
				<Spinner />
				<Spinner size={20} />
			</Line>
			<Slider label="Volume" value={60} />
			<Slider label="Untouched" value={0} />
			<Slider
				label="Warmth"
				value={35}
				min={-100}
				max={100}
				fill="startFromMid"
			/>
			<Slider label="Speed" value={130} max={200} markedValue={100} />
			<Slider label="Zoom" value={40} thumb="pill" />
			<Slider label="Disabled" value={40} disabled />
		</Section>
	);
}

export function Rows() {
	const [on, setOn] = useState(true);
	return (
		<Section title="List rows">
			<div className={styles.card}>
				<ListRow
					icon="profile"
					title="Profile"
					trailing="Anna"
					leads
					onClick={() => {}}
				/>
				<ListRow
					icon="dark"
					title="Dark mode"
					subtitle="Easier on the eyes at night"
					trailing={<Switch label="Dark mode" on={on} onChange={setOn} />}
				/>
				<ListRow title="English" selected onClick={() => {}} />
				<ListRow icon="deleteItem" title="Delete" danger onClick={() => {}} />
			</div>
		</Section>
	);
}
