export const TABLET_TIP_PREF = 'phone.tabletTipSeen';

/** Told once, to the owner, after a sale, and never while somebody is at work. `seen` is unknown at first. */
export const shouldShowTabletTip = (
  seen: boolean | null,
  isOwner: boolean,
  busy: boolean,
  trigger: string,
): boolean => seen === false && isOwner && !busy && trigger === 'saleDone';

export const tabletTipBodyKey = (vertical: string | undefined) =>
  vertical === 'retail' ? 'phone.tabletTip.bodyRetail' : 'phone.tabletTip.bodyFnb';
