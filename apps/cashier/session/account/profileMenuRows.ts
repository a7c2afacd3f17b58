/*
 * Decides which rows the profile menu offers and in what order. ROWS ties a row id to its icon,
 * label and action name, GROUPS fixes the order, and profileMenuGroups keeps the rows whose action
 * was handed in. Ids without an entry in ROWS get undefined from menuRow, and have to be drawn by
 * the caller.
 */
import type { ReactNode } from 'react';
import { I, type IconComponent } from '../../kit/icons/I';

type Act = () => void;

/** What the till can do at this moment; what is left out has no row. */
export interface ProfileMenuActions {
  onLockPos?: Act;
  onAttendance?: Act;
  onOpenTill?: Act;
  onCloseDrawer?: Act;
  onCloseShift?: Act;
  onOpenZHistory?: Act;
  onShowMenu?: Act;
  onModeMeja?: Act;
  language?: boolean;
  onSwitchOutlet?: Act;
  onOpenPrinterSettings?: Act;
  /** The kitchen display's row draws itself. */
  kds?: ReactNode;
  onHelp?: Act;
  onChangePin?: Act;
  onSignOut?: Act;
}

export interface MenuRow {
  icon: IconComponent;
  labelKey: string;
  /**
   * Without these two only callbacks remain, so whatever a row names can be called without
   * arguments.
   */
  action: Exclude<keyof ProfileMenuActions, 'language' | 'kds'>;
}

/**
 * With "satisfies" the entries are checked but the literal keys survive; MenuRowId is built from
 * them.
 */
const ROWS = {
  lockPos: { icon: I.Users, labelKey: 'userMenu.lockPos', action: 'onLockPos' },
  attendance: { icon: I.Clock, labelKey: 'userMenu.attendance', action: 'onAttendance' },
  till: { icon: I.Wallet, labelKey: 'shiftNow.title', action: 'onOpenTill' },
  closeDrawer: { icon: I.Cash, labelKey: 'userMenu.closeDrawer', action: 'onCloseDrawer' },
  closeShift: { icon: I.History, labelKey: 'userMenu.closeShift', action: 'onCloseShift' },
  zHistory: { icon: I.Calendar, labelKey: 'userMenu.zHistory', action: 'onOpenZHistory' },
  showMenu: { icon: I.BookOpen, labelKey: 'userMenu.showMenu', action: 'onShowMenu' },
  modeMeja: { icon: I.Plate, labelKey: 'userMenu.modeMeja', action: 'onModeMeja' },
  switchOutlet: { icon: I.Store, labelKey: 'gate.switchOutlet', action: 'onSwitchOutlet' },
  printer: { icon: I.Print, labelKey: 'userMenu.printer', action: 'onOpenPrinterSettings' },
  help: { icon: I.Phone, labelKey: 'userMenu.help', action: 'onHelp' },
  changePin: { icon: I.Lock, labelKey: 'userMenu.changePin', action: 'onChangePin' },
  signOut: { icon: I.Logout, labelKey: 'userMenu.signOut', action: 'onSignOut' },
} satisfies Record<string, MenuRow>;

/** These are drawn by pieces of their own. */
type OwnRow = 'language' | 'kds' | 'debugOffline';
export type MenuRowId = keyof typeof ROWS | OwnRow;

export interface ProfileMenuGroup {
  id: string;
  titleKey: string | null;
  rows: readonly MenuRowId[];
}

const GROUPS: readonly ProfileMenuGroup[] = [
  { id: 'handover', titleKey: null, rows: ['lockPos', 'attendance'] },
  {
    id: 'shift',
    titleKey: 'profileMenu.group.shift',
    rows: ['till', 'closeDrawer', 'closeShift', 'zHistory'],
  },
  {
    id: 'device',
    titleKey: 'profileMenu.group.device',
    rows: ['showMenu', 'modeMeja', 'language', 'switchOutlet', 'printer', 'kds', 'help'],
  },
  { id: 'account', titleKey: null, rows: ['changePin', 'signOut'] },
  { id: 'debug', titleKey: 'profileMenu.group.debug', rows: ['debugOffline'] },
];

export const menuRow = (id: MenuRowId): MenuRow | undefined => (ROWS as Partial<Record<string, MenuRow>>)[id];

/** The groups that have something to offer. */
export function profileMenuGroups(actions: ProfileMenuActions, isDebug: boolean): ProfileMenuGroup[] {
  const isOffered = (id: MenuRowId) => {
    // This id has no counterpart in the actions, so the lookup below would never offer it.
    if (id === 'debugOffline') return isDebug;
    // "till" looks at onOpenTill; "kds" has no entry in ROWS, so its id is itself the key.
    return Boolean(actions[menuRow(id)?.action ?? (id as 'language' | 'kds')]);
  };
  // Each group is copied, which leaves the shared GROUPS as it is. With only onSignOut and no
  // debug, "account" alone remains, holding one row.
  return GROUPS.map((group) => ({ ...group, rows: group.rows.filter(isOffered) })).filter(
    ({ rows }) => rows.length > 0,
  );
}
