/*
 * Builds the messages a shop can send about goods that are ready, each with its own WhatsApp link.
 * contactOf first rules out orders nobody should be written to about, then turns the texts into
 * choices and preselects one.
 */
import { contactLocale } from '@meradin/domain/contact/contactLocale';
import { type ContactText, titipanContactTexts } from '@meradin/domain/contact/titipanContactTexts';
import { waMeLink, waPhone } from '@meradin/domain/contact/waMeLink';
import { daysReady } from '@meradin/domain/titipan/waiting';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { writtenShopName } from '../../shell/printedBusinessName';
import { type BoardTime, lateFor } from '../board/boardRules';
import type { Goods } from '../board/goods';

export interface Contact {
  choices: readonly (ContactText<string> & { url: string })[];
  /** Null where somebody has to choose. */
  initial: string | null;
}

/** What to write to somebody whose things are ready; null where nobody can or may be written to. */
export function contactOf(
  goods: Goods,
  { outlet, time }: { outlet: Outlet; time: BoardTime },
): Contact | null {
  const phone = waPhone(goods.customer_phone_e164);
  // Besides the status, it takes goods that are still here, a customer who hasn't stopped
  // messages, and a number that waPhone accepts.
  if (goods.status !== 'ready' || goods.isShort || goods.customer_stopped || !phone) return null;
  const texts = titipanContactTexts({
    locale: contactLocale(outlet.message_locale ?? null),
    businessType: outlet.business_type ?? null,
    itemDesc: goods.item_desc,
    customerName: goods.customer_name,
    nota: goods.nota_number,
    outletName: writtenShopName(outlet.name),
    balanceMinor: goods.balance_minor,
    daysReady: daysReady(goods, time),
  });
  const choices = texts.flatMap((text) => {
    const url = waMeLink(phone, text.text);
    return url ? [{ ...text, url }] : [];
  });
  // All or nothing: a single text without a link makes the whole contact null, so initial can't
  // point to a choice that was dropped.
  if (choices.length < texts.length) return null;
  return { choices, initial: lateFor(goods, time) > 0 ? 'reminder' : 'ready' };
}
