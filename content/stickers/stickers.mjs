// Which drawings become stickers, and how they move (see movements.mjs); a name without
// a movement stands still.

export const stickers = {
	Drawn: `
		drawn-arrow:pointDown drawn-circle:scrawl drawn-heart:beat drawn-sparkles:twinkle
		drawn-underline:scrawl drawn-loop-arrow:pointRight drawn-rays:scrawl
		drawn-crown:tilt drawn-arrow-down:pointDown drawn-star:tilt drawn-lightning:flash
		drawn-speech:grow drawn-check:stamp drawn-cross:stamp drawn-new:tilt
		drawn-cool:dance drawn-ok:stamp drawn-exclamation:shake drawn-question:tilt
		drawn-smile:nod drawn-flower:spinSlow drawn-sun:spinSlow drawn-spiral:spin`,
	Words: `
		word-wow:burst word-lets-go:pulse word-love:beat word-omg:shake word-hello:wave
		word-yes:jump word-good-vibes:sway word-best-day:pulse word-happy-birthday:dance
		word-lol:laugh word-thank-you:float word-summer:sway word-nope:tremble
		word-weekend:jump word-coming-soon:tilt word-the-end:breathe`,
	Paper: `
		paper-note:swing paper-frame paper-tape paper-heart:beat paper-torn
		paper-bubble:grow paper-star:tilt paper-plane:fly paper-ticket:sway
		paper-label:swing`,
	Faces: `
		face-with-tears-of-joy:laugh rolling-on-the-floor-laughing:roll
		smiling-face-with-heart-eyes:beat smiling-face-with-hearts:float
		star-struck:pulse partying-face:dance face-blowing-a-kiss:nod
		grinning-squinting-face:laugh smiling-face-with-sunglasses:nod
		winking-face:tilt zany-face:wobble thinking-face:tilt shushing-face:nod
		face-with-monocle:tilt nerd-face:nod cowboy-hat-face:dance
		loudly-crying-face:sob crying-face:sob pleading-face:tremble
		smiling-face-with-tear:sway face-screaming-in-fear:tremble
		exploding-head:burst hot-face:pant cold-face:tremble
		enraged-face:rage face-with-steam-from-nose:rage sleeping-face:breathe
		drooling-face:sway melting-face:melt upside-down-face:sway
		face-with-spiral-eyes:roll money-mouth-face:pulse saluting-face:nod
		clown-face:wobble ghost:float alien:float robot:dance skull:laugh
		pile-of-poo:jump see-no-evil-monkey:nod grinning-face smiling-face-with-halo
		smirking-face unamused-face yawning-face nauseated-face relieved-face
		hear-no-evil-monkey speak-no-evil-monkey grinning-cat
		smiling-cat-with-heart-eyes alien-monster jack-o-lantern`,
	Love: `
		red-heart:beat beating-heart:beat sparkling-heart:pulse two-hearts:float
		revolving-hearts:sway heart-on-fire:flame heart-with-arrow:tremble
		heart-with-ribbon:tilt broken-heart:tremble growing-heart:grow
		kiss-mark:stamp love-letter:jump bouquet:sway rose:sway ring:shine
		pink-heart:beat orange-heart:beat yellow-heart:beat green-heart:beat
		light-blue-heart:beat purple-heart:beat white-heart black-heart
		mending-heart heart-exclamation heart-decoration`,
	Hands: `
		waving-hand:wave clapping-hands:clap thumbs-up:stamp thumbs-down:stamp
		ok-hand:nod victory-hand:tilt love-you-gesture:tilt sign-of-the-horns:dance
		raising-hands:jump folded-hands:nod flexed-biceps:grow heart-hands:beat
		backhand-index-pointing-right:pointRight backhand-index-pointing-left:pointLeft
		backhand-index-pointing-down:pointDown backhand-index-pointing-up:pointUp
		crossed-fingers call-me-hand oncoming-fist handshake writing-hand`,
	Party: `
		party-popper:burst confetti-ball:burst balloon:float birthday-cake:jump
		wrapped-gift:jump clinking-glasses:clink clinking-beer-mugs:clink
		bottle-with-popping-cork:burst sparkles:twinkle
		glowing-star:twinkle star:spinSlow dizzy:spin mirror-ball:spinSlow
		hundred-points:stamp fire:flame trophy:shine 1st-place-medal:swing
		crown:jump christmas-tree:sway santa-claus:nod snowman:sway
		slot-machine joystick magic-wand pinata top-hat`,
	Music: `
		musical-note:dance musical-notes:float headphone:beat microphone:tilt
		guitar:tilt drum:beat saxophone:tilt trumpet:tilt radio:dance
		maracas:shake violin musical-keyboard accordion speaker-high-volume
		studio-microphone`,
	Animals: `
		dog-face:nod cat-face:nod rabbit-face:jump fox:tilt bear:dance panda:nod
		koala:sway tiger-face:nod lion:nod unicorn:jump monkey-face:wobble
		baby-chick:jump penguin:waddle owl:tilt butterfly:flutter honeybee:flutter
		lady-beetle:waddle turtle:drift octopus:float dolphin:leap whale:sway
		tropical-fish:drift snail:drift t-rex:stomp hatching-chick:wobble
		flamingo pig-face frog hedgehog sloth otter elephant peacock
		crab jellyfish paw-prints hamster`,
	Food: `
		pizza:tilt hamburger:squash french-fries:jump taco:tilt sushi:jump
		doughnut:spinSlow ice-cream:tilt cupcake:jump cookie:spinSlow
		hot-beverage:breathe bubble-tea:shake tropical-drink:tilt
		popcorn:jump watermelon:tilt strawberry:jump avocado:wobble
		pineapple:wobble banana:wobble lollipop:spin croissant
		spaghetti pancakes cheese-wedge hot-dog steaming-bowl
		red-apple cherries peach lemon chocolate-bar soft-ice-cream`,
	Nature: `
		sun:spinSlow sun-with-face:pulse rainbow:grow cloud:drift
		cloud-with-rain:sway cloud-with-lightning:tremble snowflake:spinSlow
		high-voltage:rage crescent-moon:swing full-moon-face:nod 
		water-wave:drift volcano:tremble four-leaf-clover:spinSlow
		cherry-blossom:spinSlow sunflower:sway palm-tree:sway cactus:dance
		mushroom:squash fallen-leaf:fall tulip hibiscus maple-leaf evergreen-tree
		mountain umbrella-with-rain-drops ringed-planet`,
	Travel: `
		airplane:fly rocket:launch automobile:drive bus:drive bicycle:drive
		motor-scooter:drive sailboat:sway locomotive:drive helicopter:float
		flying-saucer:float globe-showing-europe-africa:nod compass:swing
		camera-with-flash:flash beach-with-umbrella:sway luggage:jump
		round-pushpin:pin tent ferris-wheel:spinSlow
		world-map anchor parachute:swing camping desert-island statue-of-liberty
		tokyo-tower`,
	Things: `
		bell:ring alarm-clock:ring light-bulb:flash money-with-wings:flutter
		gem-stone:shine bomb:tremble speech-balloon:grow thought-balloon:float
		zzz:float anger-symbol:pulse collision:burst dashing-away:drift
		sweat-droplets:fall check-mark-button:stamp cross-mark:stamp
		red-question-mark:tilt red-exclamation-mark:jump warning:flash
		hourglass-not-done:flip soccer-ball:bounce basketball:bounce
		clapper-board:clap megaphone:shake magnifying-glass-tilted-left:sway
		laptop mobile-phone books graduation-cap lipstick high-heeled-shoe
		money-bag video-game game-die artist-palette`,
};
