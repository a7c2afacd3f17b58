/*
 * Builds two messages for an order left at a shop: that it is ready, and that it is still waiting.
 * The business type picks the word for the goods, the locale picks the wording, and both texts are
 * filled from one set of tidied parts. Both come back each time, whatever the days or the balance,
 * and the caller chooses.
 */
import { formatIDR } from '../money/formatIDR.ts';
import type { ContactLocale } from './contactLocale.ts';
import { CONTACT_WORDING, type ContactParts } from './contactWording.ts';
import { customerGreeting } from './customerGreeting.ts';
import { shorten, wellFormedText } from './shorten.ts';
import { titipanGoodsWord } from './titipanGoodsWord.ts';

export interface TitipanContactInput {
  locale: ContactLocale;
  businessType: string | null;
  itemDesc: string | null;
  customerName: string | null;
  nota: string;
  outletName: string;
  /**
   * Zero or less leaves the balance out of both texts.
   */
  balanceMinor: number;
  daysReady: number;
}

/** A message ready to send, with the short title it is picked by. */
export interface ContactText<Kind extends string = 'ready' | 'reminder'> {
  kind: Kind;
  label: string;
  text: string;
}

/**
 * Counted in code points, with the "…" included.
 */
const DESCRIPTION_MAX = 60;
const OUTLET_MAX = 60;

/** Tells the customer that the order can be collected, or reminds them of it. */
export function titipanContactTexts(input: TitipanContactInput): ContactText[] {
  const wording = CONTACT_WORDING[input.locale];
  const goods = wording.goods[titipanGoodsWord(input.businessType)];
  // Blanks are joined before the cut, so they don't use up the limit. A description of nothing but
  // blanks becomes empty, and the goods word then stands alone.
  const description = shorten((input.itemDesc ?? '').trim().replace(/\s+/g, ' '), DESCRIPTION_MAX);
  const parts: ContactParts = {
    greeting: customerGreeting(input.locale, input.customerName),
    goods: description === '' ? goods.word : wording.described(goods.word, description),
    nota: wellFormedText(input.nota.trim()),
    outlet: shorten(input.outletName.trim(), OUTLET_MAX),
    balance: input.balanceMinor > 0 ? wording.balance(formatIDR(input.balanceMinor)) : '',
    days: Math.max(0, Math.floor(input.daysReady)),
  };
  return [
    { kind: 'ready', label: goods.ready, text: wording.ready(parts) },
    { kind: 'reminder', label: goods.reminder, text: wording.reminder(parts) },
  ];
}
