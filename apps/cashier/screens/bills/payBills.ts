import type { CatalogItem } from '@meradin/wire/catalog/items';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { addLine } from '../../cart/cart';
import { changeOrder } from '../../cart/changeOrder';
import { newLine } from '../../cart/newLine';
import type { OpenBill, Payer } from '../../courses/payerBills';
import { payRoad } from '../../courses/payRoad';
import { langToLocale } from '../../i18n/lang';
import { currentLang, translate } from '../../i18n/translate';
import { monthName } from '../../kit/format/monthName';
import type { NewCartLine } from '../../order/cartLine';
import { secureUuidV4 } from '../../platform/random';
import { sellAtDoor } from '../checkin/sellAtDoor';

/** Each month is a line of its own, and so is what it costs to be late. */
function payBills(
  { id: customerId, name }: Pick<Payer, 'id' | 'name'>,
  bills: readonly OpenBill[],
  also?: CatalogItem,
): void {
  const outlet = getTillOutlet();
  if (!outlet) return;
  sellAtDoor(outlet, { customerId, name }, also);
  const lang = currentLang() ?? 'ID';
  const locale = langToLocale(lang);
  changeOrder((cart) =>
    bills
      .flatMap(({ enrolment, course, month, lateFee, daysLate }): NewCartLine[] => {
        const participant = { id: enrolment.participant_customer_id, name: enrolment.participant_name };
        const about = { enrolmentId: enrolment.id, billingMonth: month, participant };
        const fee = newLine(course, { qty: 1 }, cart, locale);
        const late: NewCartLine = {
          name: translate('tagihan.feeTpl', lang, { month: monthName(month, locale) }),
          qty: 1,
          price: lateFee,
          isOpenItem: true,
          cls: 'biaya_lain',
          openTaxable: false,
          openApplyPpn: false,
          openApplyPb1: false,
          kursus: { ...about, line: 'late_fee', daysLate },
        };
        return [{ ...fee, kursus: { ...about, line: 'spp' } }, ...(lateFee > 0 ? [late] : [])];
      })
      .reduce((now, line) => addLine(now, line, secureUuidV4()).cart, cart),
  );
}
payRoad.set(() => payBills);
