import { useEffect, useRef } from "react";
import { playHeard } from "./playHeard.ts";

interface HeardFilmProps {
	url: string | null | undefined;
	isShown: boolean;
}

/** A film that plays again and again with its sound, for as long as it is the one that is looked at. */
export function HeardFilm({ url, isShown }: HeardFilmProps) {
	const video = useRef<HTMLVideoElement>(null);
	useEffect(() => {
		const { current: film } = video;
		if (!url || !film) return;
		if (isShown) void playHeard(film);
		else film.pause();
	}, [url, isShown]);
	return (
		// biome-ignore lint/a11y/useMediaCaption: nobody has written any
		<video ref={video} src={url ?? undefined} controls loop playsInline />
	);
}
