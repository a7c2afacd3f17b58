import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import type { OrderType } from '../../order/orderType';
import { closeSheet } from '../sheets';
import { changeOrderType } from './changeOrderType';

export function SwitchTypeSheet({ to }: { to: OrderType }) {
  const t = useT();
  const code = useCart((cart) => cart.table?.code ?? '');
  const type = t(`orderType.${to}`);
  return (
    <ModalSheet
      open
      title={t('confirm.switchTypeTitle', { type })}
      onClose={closeSheet}
      footer={
        <>
          <GhostButton onPress={closeSheet}>{t('confirm.switchTypeStay', { code })}</GhostButton>
          <PrimaryCta
            label={type}
            style={{ flex: 1 }}
            onPress={() => {
              changeOrderType(to);
              closeSheet();
            }}
          />
        </>
      }
    >
      <Text style={{ fontSize: 15, lineHeight: 21 }}>{t('confirm.switchTypeBody', { code })}</Text>
    </ModalSheet>
  );
}
