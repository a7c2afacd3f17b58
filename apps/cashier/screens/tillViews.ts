import type { ShellViews } from '../shell/currentView';

/**
 * What the till can show, one line for each view:
 *   kasir: { component: SellView, stays: true },
 * Rail, tab bar and the phone's lists have an entry as soon as its view stands here.
 */
export const tillViews: ShellViews = {};
