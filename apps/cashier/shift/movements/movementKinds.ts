import type { TillMovementType } from '@meradin/wire/shift/tillMovements';
import { I, type IconComponent } from '../../kit/icons/I';

export interface MovementKind {
  icon: IconComponent;
  titleKey: string;
  /** Below the title where it is chosen, and where it is filled in. */
  subKey: string;
  aboutKey: string;
  placeholderKey: string;
  saveKey: string;
  doneKey: string;
  /** What it does to the drawer. */
  sign: '+' | '−' | '';
}

export const MOVEMENT_KINDS: Record<TillMovementType, MovementKind> = {
  pay_in: {
    icon: I.Plus,
    titleKey: 'phone.shift.action.cashIn',
    subKey: 'phone.shift.row.cashInSub',
    aboutKey: 'phone.shift.cashSheet.subIn',
    placeholderKey: 'till.reason.payInPlaceholder',
    saveKey: 'till.save.payIn',
    doneKey: 'till.done.payInTpl',
    sign: '+',
  },
  pay_out: {
    icon: I.Minus,
    titleKey: 'phone.shift.action.cashOut',
    subKey: 'phone.shift.row.cashOutSub',
    aboutKey: 'phone.shift.cashSheet.subOut',
    placeholderKey: 'till.reason.payOutPlaceholder',
    saveKey: 'till.save.payOut',
    doneKey: 'till.done.payOutTpl',
    sign: '−',
  },
  drop: {
    icon: I.Shield,
    titleKey: 'phone.shift.row.drop',
    subKey: 'phone.shift.row.dropSub',
    aboutKey: 'phone.shift.cashSheet.subDrop',
    placeholderKey: 'till.reason.dropPlaceholder',
    saveKey: 'till.save.drop',
    doneKey: 'till.done.dropTpl',
    sign: '−',
  },
  no_sale: {
    icon: I.LockOpen,
    titleKey: 'phone.shift.row.noSale',
    subKey: 'phone.shift.row.noSaleSub',
    aboutKey: 'phone.shift.cashSheet.subNoSale',
    placeholderKey: 'till.reason.noSalePlaceholder',
    saveKey: 'phone.shift.row.noSale',
    doneKey: 'till.done.noSale',
    sign: '',
  },
};
