/*
 * Hands the version written in app.json to the shell's update code.
 */
import { expo } from '../../app.json';

export const APP_VERSION = expo.version;
