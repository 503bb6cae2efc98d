/*
 * Browses the local files as folders, though the list it gets is one of plain paths. The open
 * folder is kept as a path prefix, "" for the root and otherwise ending in "/", and folderItems
 * finds from it what lies right inside. Tapping a folder changes the prefix, while tapping a file
 * opens a preview, a text page or a notice, chosen by the file's ending.
 */
import { useEffect, useState } from "react";
import { MediaView } from "../media/view/MediaView.tsx";
import {
	listLocalFiles,
	localFileInfo,
	openLocalFile,
} from "../platform/files/localFiles.ts";
import { IconButton } from "../ui/components/IconButton.tsx";
import { ListRow } from "../ui/components/ListRow.tsx";
import { Spinner } from "../ui/components/Spinner.tsx";
import { showAppDialog, showScreen } from "../ui/overlay/dialogs.ts";
import { useLayer } from "../ui/overlay/useLayer.ts";
import page from "./ConsolePage.module.css";
import { ConsolePage } from "./ConsolePage.tsx";
import styles from "./FileScreen.module.css";
import { type FolderItem, folderItems } from "./folderItems.ts";
import { hideSecrets } from "./hideSecrets.ts";

/**
 * These endings decide both the row's look and what openFile does. A picture gets a thumbnail in
 * place of the file icon.
 */
const isPicture = (path: string) => /\.(png|jpe?g)$/.test(path);
const isVideo = (path: string) => path.endsWith(".mp4");
const isText = (path: string) => /\.(txt|json)$/.test(path);

/** The app's own files, folder by folder. It changes nothing. */
export function FileScreen() {
	const { close } = useLayer();
	const [folder, setFolder] = useState("");
	// With "debug/" open, the path "debug/old/a.txt" yields the folder "debug/old/", whose path
	// can go straight into setFolder.
	const items = folderItems(folder, listLocalFiles(folder));
	// Cuts off the last part: "a/b/" becomes "a/", and "a/" becomes "", the root. From the root,
	// going back closes the screen.
	const parent = folder.replace(/[^/]+\/$/, "");
	return (
		<ConsolePage
			title={folder.split("/").at(-2) ?? "Root"}
			onBack={() => (folder ? setFolder(parent) : close())}
		>
			<div className={page.content}>
				{items.map((item) => (
					<div key={item.path} className={page.card}>
						<ListRow
							icon={
								item.isFolder
									? "folder"
									: isPicture(item.path)
										? undefined
										: "file"
							}
							title={item.name}
							subtitle={item.isFolder ? undefined : sizeOf(item.path)}
							trailing={
								isPicture(item.path) && (
									<span className={styles.thumb}>
										<MediaView path={item.path} fit="cover" />
									</span>
								)
							}
							leads
							onClick={() =>
								item.isFolder ? setFolder(item.path) : openFile(item)
							}
						/>
					</div>
				))}
				{!items.length && <p className={page.empty}>No files or folders</p>}
			</div>
		</ConsolePage>
	);
}

/**
 * A file whose details can't be found counts as 0 bytes.
 */
const sizeOf = (path: string) =>
	`${(localFileInfo(path)?.size ?? 0).toLocaleString("en")} bytes`;

/**
 * Gets files only, as the rows handle folders themselves. Media open in a dialog over the list,
 * all else on a screen of its own.
 */
function openFile({ name, path }: FolderItem): void {
	if (isPicture(path) || isVideo(path))
		void showAppDialog((close) => (
			<div className={styles.preview}>
				<header>
					<h2>{name}</h2>
					<IconButton icon="close" label="Close" onClick={() => close()} />
				</header>
				<MediaView path={path} fit="contain" video={{}} />
			</div>
		));
	else if (isText(path)) void showScreen(<TextFile name={name} path={path} />);
	else
		void showScreen(
			<ConsolePage title={name}>
				<p className={page.empty}>Unsupported file type</p>
			</ConsolePage>,
		);
}

function TextFile({ name, path }: Omit<FolderItem, "isFolder">) {
	// Undefined means still reading and shows the spinner. An empty file gives "", which counts as
	// read.
	const [text, setText] = useState<string>();
	useEffect(() => {
		// The fatal decoder throws on bytes that aren't UTF-8, where the usual one would put in
		// replacement characters. The catch stands before setText, so a failure becomes the text
		// shown and the spinner ends either way.
		openLocalFile(path)
			.then((file) => file.arrayBuffer())
			.then((bytes) => new TextDecoder("utf-8", { fatal: true }).decode(bytes))
			.then(hideSecrets)
			.catch((error) => `This file can't be read as text: ${error}`)
			.then(setText);
	}, [path]);
	return (
		<ConsolePage title={name}>
			{text === undefined ? (
				<p className={page.empty}>
					<Spinner />
				</p>
			) : (
				<div className={page.lines}>{text}</div>
			)}
		</ConsolePage>
	);
}
