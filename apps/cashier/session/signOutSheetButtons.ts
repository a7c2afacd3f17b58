export interface SignOutSheetButton {
  id: 'cancel' | 'syncFirst' | 'discard' | 'keepQueue';
  icon?: 'trash' | 'logout';
  hint?: string | null;
}

/** In the order in which a sheet shows them. */
export function signOutSheetButtons(options: {
  /** The harmless answer stands first. */
  safeFirst?: boolean;
  cancel?: boolean;
  syncFirst?: boolean;
  discardIcon?: 'trash' | 'logout';
  keepQueue?: boolean;
  keepQueueHint?: string;
}): SignOutSheetButton[] {
  const { safeFirst, cancel, syncFirst, discardIcon = 'logout', keepQueue, keepQueueHint = null } = options;
  const shown: (SignOutSheetButton | false | undefined)[] = [
    safeFirst && cancel && { id: 'cancel' },
    syncFirst && { id: 'syncFirst' },
    { id: 'discard', icon: discardIcon },
    keepQueue && { id: 'keepQueue', hint: keepQueueHint },
    !safeFirst && cancel && { id: 'cancel' },
  ];
  return shown.filter((button) => typeof button === 'object');
}

/** What a touch beside the sheet means. */
export const signOutSheetDismiss = ({ busy, cancel }: { busy: boolean; cancel: boolean }) =>
  !busy && cancel ? 'cancel' : 'none';
