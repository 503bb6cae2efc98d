import { happy } from "./happy.mjs";

export const songs = [...happy];
