/*
 * Shows a line's own price in a pad field and passes each change up as a number, with a hint that
 * names the least price.
 */
import { useT } from '../../i18n/I18nProvider';
import { FormPart } from '../../kit/form/FormPart';
import { fmtIDR } from '../../kit/format/money';
import { padMoney } from '../../kit/pad/padValue';
import { PadField } from '../../kit/settings/PadField';
import { useLowPrice } from './useLowPrice';

/** What something that costs “from” a price costs this time, without options. */
export function OwnPriceField(props: {
  name: string;
  /**
   * Only worded in the hint. A lower price still goes to `onChange`; the line editor asks about it
   * on saving.
   */
  least: number;
  price: number;
  onChange: (price: number) => void;
}) {
  const t = useT();
  const { isFree } = useLowPrice();
  return (
    <FormPart
      label={t('lowPrice.label')}
      hint={t(isFree ? 'lowPrice.hintFreeTpl' : 'lowPrice.hintTpl', { price: fmtIDR(props.least) })}
    >
      <PadField
        title={props.name}
        value={String(props.price)}
        onChange={(text) => props.onChange(padMoney(text))}
      />
    </FormPart>
  );
}
