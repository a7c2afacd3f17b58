/*
 * Binds the member settings to the shared settings helper, so that reading, following and patching
 * them all go through one instance.
 */
import type { MemberSettings, MemberSettingsChange } from '@meradin/wire/membership/memberSettings';
import { createSettings } from '../cache/createSettings';

export type { MemberSettings };

/**
 * The check accepts only settings whose duplicate_window_min is a number.
 */
const settings = createSettings<MemberSettings, MemberSettingsChange>(
  'member-settings',
  ({ duplicate_window_min }) => typeof duplicate_window_min === 'number',
);

export const fetchMemberSettings = settings.fetch;
export const peekMemberSettings = settings.peek;
export const subscribeMemberSettings = settings.subscribe;
export const refreshMemberSettings = settings.refresh;
export const patchMemberSettings = settings.patch;
export const followMemberSettings = settings.follow;
