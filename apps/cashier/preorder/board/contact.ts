import { contactLocale } from '@meradin/domain/contact/contactLocale';
import { preorderContactTexts } from '@meradin/domain/contact/preorderContactTexts';
import { waMeLink, waPhone } from '@meradin/domain/contact/waMeLink';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtQty } from '../../kit/format/quantity';
import { dayAt } from '../../titipan/board/boardRules';
import { lineSummary, type Words } from '../../titipan/board/goodsWords';
import type { Contact } from '../../titipan/handover/contact';
import { localDay } from './dayText';
import type { Preorder } from './preorder';

/** So long goods wait before their customer is reminded of them. */
const REMIND_AFTER_DAYS = 3;

/** What to write to whoever has ordered something; null where nobody can or may be written to. */
export function preorderContact(preorder: Preorder, outlet: Outlet, { locale, time }: Words): Contact | null {
  const phone = waPhone(preorder.customer_phone_e164);
  if (!phone || preorder.customer_stopped) return null;
  const { goods_ready_at: since, ready_at, status, unavailable_at } = preorder;
  const daysReady = since ? dayAt(time.now, time.offsetMin) - dayAt(Date.parse(since), time.offsetMin) : 0;
  const isLate = preorder.place.column === 'late';
  const written = contactLocale(outlet.message_locale || locale);
  const [arrived, total] = [Number(preorder.goods_ready_qty), Number(preorder.goods_qty)];
  const isPart = arrived > 0 && arrived < total && !unavailable_at;
  const texts = preorderContactTexts({
    ...(isPart && { partial: { arrived: fmtQty(arrived), total: fmtQty(total) } }),
    ...{ locale: written, customerName: preorder.customer_name, nota: preorder.nota_number, daysReady },
    ...{
      outletName: outlet.name,
      goods: lineSummary(preorder, locale),
      balanceMinor: preorder.balance_minor,
    },
    readyDate: isLate ? null : dayLabel(localDay(Date.parse(ready_at), time.offsetMin), written),
  });
  const choices = texts.flatMap((text) => {
    const url = waMeLink(phone, text.text);
    return url ? [{ ...text, url }] : [];
  });
  if (choices.length < texts.length) return null;
  const ready = daysReady >= REMIND_AFTER_DAYS ? 'reminder' : 'ready';
  // Nobody hears by a slip of the finger that goods are there which aren't.
  const initial = unavailable_at
    ? 'unavailable'
    : status === 'ready'
      ? ready
      : isPart
        ? 'partial_ready'
        : isLate
          ? 'date_changed'
          : null;
  return { choices, initial };
}
