/*
 * Recognises one refusal by the server, a change of kind that would end some prices, and asks
 * whether to go on. `pricesThatEnd` turns the caught error into a list, and the question prints
 * that list under its hint, one price to a line. Nothing is sent from here: the answer goes back
 * to the caller through `onAnswer`.
 */
import type { PriceThatEnds } from '@meradin/wire/catalog/itemWrites';
import { apiErrorCode } from '../../../api/http/errors';
import { useLocale } from '../../../i18n/I18nProvider';
import { outletDayTime } from '../../../kit/format/days';
import { fmtIDR } from '../../../kit/format/money';
import { EditorQuestion } from '../EditorQuestion';
import { usePlanOffset } from '../price/more/usePlanOffset';
import { useEditorText } from '../useEditorText';

/** The prices that the server wants to end; null for any other failure. */
export function pricesThatEnd(error: unknown): PriceThatEnds[] | null {
  if (apiErrorCode(error) !== 'kind_change_ends_prices') return null;
  return (error as { body: { prices: PriceThatEnds[] } }).body.prices;
}

/** Names the prices by the piece that nobody could pay for a gram. */
export function EndingPricesQuestion(props: {
  prices: readonly PriceThatEnds[];
  onAnswer: (yes: boolean) => void;
}) {
  const t = useEditorText();
  const locale = useLocale();
  const offset = usePlanOffset();
  // The order of the checks matters: a price with a start time is named by that time even if it
  // has a channel too. Only one with neither is named by its quantity, which counts as 1 when
  // `min_qty` is missing.
  const lineOf = ({ price_minor, is_added, channel, min_qty, effective_at }: PriceThatEnds) => {
    const about = effective_at
      ? t('weighKind.ends.fromTpl', { time: outletDayTime(effective_at, offset, locale) })
      : channel
        ? t(`channelPrice.of.${channel}`)
        : t('itemHistory.qtyPriceTpl', { n: min_qty ?? 1 });
    return `${about}: ${is_added ? '+' : ''}${fmtIDR(price_minor)}`;
  };
  return (
    <EditorQuestion
      open
      title={t('weighKind.ends.title')}
      body={[t('weighKind.ends.hint'), '', ...props.prices.map(lineOf)].join('\n')}
      yes={t('weighKind.ends.yes')}
      no={t('common.cancel')}
      onAnswer={props.onAnswer}
    />
  );
}
