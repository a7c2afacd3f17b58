/** Nothing on the menu, nothing of it for sale, or enough to begin with. */
export type FirstSaleMenu = 'noMenu' | 'noSellable' | 'ready';

export interface FirstSaleFacts {
  payFirst: boolean;
  /** Orders come out in the kitchen, on paper or a display. */
  sends?: boolean;
  /** Guests sit at tables; `takeaway`: others take it with them. */
  dineIn: boolean;
  takeaway?: boolean;
  menu?: FirstSaleMenu;
  /** What it sells first is time. */
  isHall?: boolean;
  /** Customers leave things here. */
  isIntake?: boolean;
  /** The order, and with it the way to pay, lies behind a button. */
  onPhone?: boolean;
}

const MENU_STEP = {
  noMenu: 'firstSale.step.addMenu',
  noSellable: 'firstSale.step.noSellable',
  ready: 'firstSale.step.tap',
} as const;

/** How this outlet sells something, in two or three steps. */
export const firstSaleStepKeys = ({
  payFirst,
  sends,
  dineIn,
  takeaway = true,
  menu = 'ready',
  isHall,
  isIntake,
  onPhone,
}: FirstSaleFacts): string[] => {
  if (isHall) return ['firstSale.step.startUnit', 'firstSale.step.endUnit'];
  const first = onPhone && menu === 'ready' ? 'firstSale.step.tapPhoneTpl' : MENU_STEP[menu];
  if (isIntake) return [first, 'firstSale.step.takeIn'];
  return [
    first,
    ...(dineIn ? [takeaway ? 'firstSale.step.table' : 'firstSale.step.tableOnly'] : []),
    payFirst ? 'firstSale.step.payFirst' : `firstSale.step.${sends ? 'sendFirst' : 'orderFirst'}`,
  ];
};
