import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { newCountOf } from '../../cart/cart';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Text } from '../../kit/text/Text';
import type { OrderType } from '../../order/orderType';
import { closeSheet } from '../sheets';
import { changeOrderType, startOther } from './changeOrderType';

/** Before an order leaves its table, or a new one takes the place of an open bill. */
export function SwitchTypeSheet({ to }: { to: OrderType }) {
  const t = useT();
  const outletId = useTillPairing()?.outletId ?? '';
  const code = useCart((cart) => cart.table?.code ?? '');
  const isBill = useCart((cart) => cart.orderId !== null);
  const drafts = useCart(newCountOf);
  const type = t(`orderType.${to}`);
  const aside = drafts > 0 ? t('confirm.newTypeAsideTpl', { n: drafts }) : '';
  return (
    <ButtonSheet
      title={t(isBill ? 'confirm.newTypeTitle' : 'confirm.switchTypeTitle', { type })}
      onClose={closeSheet}
      beside={
        <GhostButton onPress={closeSheet}>
          {code ? t('confirm.switchTypeStay', { code }) : t('confirm.newTypeStay')}
        </GhostButton>
      }
      label={isBill ? t('confirm.newType') : type}
      onPress={() => {
        if (isBill) startOther(to, outletId);
        else changeOrderType(to);
        closeSheet();
      }}
    >
      <Text style={{ fontSize: 15, lineHeight: 21 }}>
        {isBill
          ? [t('confirm.newTypeBody'), aside].filter(Boolean).join(' ')
          : t('confirm.switchTypeBody', { code })}
      </Text>
    </ButtonSheet>
  );
}
