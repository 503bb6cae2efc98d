interface VideoBorrower {
	/** The video can be shown; it does not play yet. */
	onReady(video: HTMLVideoElement): void;
	/** The player is needed elsewhere and has left its place. */
	onTaken(): void;
	onError(): void;
}

interface Request extends VideoBorrower {
	url: string;
}

interface Player {
	url: string;
	video: HTMLVideoElement;
	isReady: boolean;
	borrower?: Request;
	idleTimer?: number;
}

const idleMilliseconds = 2000;

/**
 * Lends players to the views that are on screen: a phone decodes only a few videos at a
 * time. One that is given back waits a moment, so that whoever scrolls back finds it as it
 * was left. The players are silent and start again at their end.
 */
export class VideoPool {
	/** Those that were given back first come first. */
	#players: Player[] = [];
	#waiting: Request[] = [];

	constructor(readonly size: number) {}

	/** Asks for a player, now or as soon as one is free; returns what gives it back. */
	borrow(url: string, borrower: VideoBorrower): () => void {
		const request = { url, ...borrower };
		this.#waiting.push(request);
		this.#serve();
		return () => this.#giveBack(request);
	}

	/** Takes all players back and closes them, for when the editor needs the decoders. */
	empty(): void {
		const waiting = this.#waiting.splice(0);
		for (const player of [...this.#players]) {
			this.#close(player);
			player.borrower?.onTaken();
		}
		for (const request of waiting) request.onTaken();
	}

	#serve(): void {
		for (const request of [...this.#waiting]) {
			const idle = this.#players.filter(({ borrower }) => !borrower);
			const left = idle.find(({ url }) => url === request.url);
			if (!left && this.#players.length >= this.size) {
				if (!idle[0]) return;
				this.#close(idle[0]);
			}
			this.#waiting.splice(this.#waiting.indexOf(request), 1);
			this.#lend(left ?? this.#open(request.url), request);
		}
	}

	#lend(player: Player, request: Request): void {
		clearTimeout(player.idleTimer);
		player.borrower = request;
		if (player.isReady) request.onReady(player.video);
	}

	#open(url: string): Player {
		const video = document.createElement("video");
		const player: Player = { url, video, isReady: false };
		video.muted = true;
		video.loop = true;
		video.playsInline = true;
		video.disableRemotePlayback = true;
		video.preload = "auto";
		video.onloadeddata = () => {
			player.isReady = true;
			player.borrower?.onReady(video);
		};
		video.onerror = () => {
			this.#close(player);
			player.borrower?.onError();
			this.#serve();
		};
		video.src = url;
		this.#players.push(player);
		return player;
	}

	#giveBack(request: Request): void {
		this.#waiting = this.#waiting.filter((other) => other !== request);
		const player = this.#players.find(({ borrower }) => borrower === request);
		if (!player) return;
		player.borrower = undefined;
		player.video.pause();
		player.video.remove();
		player.idleTimer = window.setTimeout(
			() => this.#close(player),
			idleMilliseconds,
		);
		this.#players = [...this.#players.filter((one) => one !== player), player];
		this.#serve();
	}

	#close(player: Player): void {
		const { video } = player;
		clearTimeout(player.idleTimer);
		this.#players = this.#players.filter((other) => other !== player);
		video.onloadeddata = null;
		video.onerror = null;
		video.remove();
		// Only this gives the decoder back at once.
		video.removeAttribute("src");
		video.load();
	}
}

/** For all moving previews outside of the editor's own picture. */
export const videoPool = new VideoPool(6);
