/*
 * What the parts of the top bar measure at the usual text size. The bar decides by these how much it can show, so
 * they change together with the drawn part.
 */

/** An icon-only control. */
export const CTRL = 44;
export const GAP = 8;
export const MEMBER_NAME_CAP = 140;

export const PROFILE_METRICS = {
  padLeft: 6,
  padRight: 10,
  padRightBare: 6,
  border: 1,
  avatar: 32,
  gap: 8,
  chevron: 16,
  nameMax: 140,
  nameFontSize: 14,
  roleFontSize: 11,
};
const { border, padLeft, padRight, padRightBare, avatar, gap, chevron } = PROFILE_METRICS;
export const USER_AVATAR = 2 * border + padLeft + avatar + gap + chevron + padRight;
export const USER_BARE = 2 * border + padLeft + avatar + padRightBare;

export const SYNC_PILL_METRICS = { padX: 12, border: 1, icon: 16, gap: 6, fontSize: 13.5, textMax: 150 };

export const INBOX_W = 120;
/** The chip that asks for a customer. */
export const CUSTOMER_EMPTY_W = 126;
/** The bar's own margins. */
export const BAR_RESERVE = 24;
export const LANG_W = 84;
export const POLLING_W = 132;
export const RENTAL_ALERT_W = 68;

export const CHIP_TEXT_PX = 14;
export const CHIP_CAPTION_PX = 11;
export const CHIP_PAD = 28;
export const CHIP_ICON = 26;
export const CHIP_CHEVRON = 24;
export const CHIP_CLOSE = 36;
/** Inter in its heavier weights; Chinese characters fill a whole em. */
export const NARROW_EM = 0.58;
const FULL_WIDTH =
  /[\u1100-\u115f\u2e80-\ua4cf\uac00-\ud7a3\uf900-\ufaff\ufe30-\ufe6f\uff00-\uff60\uffe0-\uffe6\u{1f300}-\u{1faff}\u{20000}-\u{3fffd}]/u;

export const textEm = (text: string) =>
  [...text].reduce((sum, character) => sum + (FULL_WIDTH.test(character) ? 1 : NARROW_EM), 0);
