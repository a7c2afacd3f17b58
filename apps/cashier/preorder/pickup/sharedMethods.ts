import { isSeenMoney, waysThat } from '@meradin/domain/money/waysToPay';

/** Ways to pay that can be shared out over several orders: whatever the cashier has seen by themselves. */
export const SHARED_METHODS = waysThat(isSeenMoney);
