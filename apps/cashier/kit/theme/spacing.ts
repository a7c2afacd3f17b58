/** Distances. */
export const SP = { xs: 4, sm: 8, md: 12, lg: 16, xl: 24, xxl: 32 };
/** Heights of controls. */
export const CONTROL = { chip: 32, sm: 36, md: 44, lg: 52 };
export const HAIRLINE = 1;
/**
 * Lists and reports end here, from the left: further apart, nobody sees which price belongs to which name.
 * With their margins they fill the stage of a tablet 1280 wide.
 */
export const CONTENT_MAX = 1184;

export interface Margins {
  marginLeft?: number;
  marginRight?: number;
  marginTop?: number;
  marginBottom?: number;
}

const NOTICE_MARGINS: Record<string, Margins> = {
  tabletStage: { marginLeft: 0, marginRight: SP.sm, marginTop: 0, marginBottom: SP.sm },
  phone: { marginLeft: SP.lg, marginRight: SP.lg, marginTop: 0, marginBottom: SP.md },
  tabletShop: { marginLeft: 0, marginRight: SP.sm, marginTop: SP.xs, marginBottom: SP.sm },
};

/** A notice keeps the distances of the place it stands in, or those it brings along. */
export const noticeMargins = (inset: string | undefined, own: Margins): Margins =>
  (inset && NOTICE_MARGINS[inset]) || own;

/** What a control of this height lacks to a finger's 44, for the `reach` of `Press`. */
export function slopTo44(height: number) {
  const missing = Math.max(0, Math.ceil((44 - height) / 2));
  return { top: missing, bottom: missing, left: 4, right: 4 };
}

/** The same for a control that is narrow as well, such as a switch. */
export function hitSlopTo44(width: number, height: number) {
  const high = Math.max(0, Math.ceil((44 - height) / 2));
  const wide = Math.max(0, Math.ceil((44 - width) / 2));
  return { top: high, bottom: high, left: wide, right: wide };
}
