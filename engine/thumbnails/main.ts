import { connect } from "../worker/calls.ts";
import type { ThumbnailHost } from "./thumbnailHost.ts";
import { ThumbnailReader } from "./thumbnailReader.ts";

// A thread of its own, so that playing never waits for small pictures.

const reader = new ThumbnailReader((path) => host.openFile(path));
const host = connect<ThumbnailHost>(self as unknown as Worker, reader);
