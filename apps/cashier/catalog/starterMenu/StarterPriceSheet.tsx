import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useAttempt } from '../../kit/load/useAttempt';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { padMoney } from '../../kit/pad/padValue';
import { Note } from '../../kit/settings/Note';
import type { PackItem } from './packs/packParts';
import { wholePrice } from './starterPick';
import type { StarterMenu } from './useStarterMenu';

interface Asked {
  menu: StarterMenu;
  item: PackItem | null;
  onClose: () => void;
}

/** Asks for the price of one item. */
export function StarterPriceSheet({ item, ...props }: Asked) {
  return item && <OpenSheet key={item.name[0]} item={item} {...props} />;
}

function OpenSheet({ menu, item, onClose }: Asked & { item: PackItem }) {
  const t = useT();
  const { busy, problem, attempt } = useAttempt();
  return (
    <PadEntrySheet
      open
      busy={busy}
      title={item.name[0]}
      initial={String(menu.priceOf(item) ?? item.price)}
      replaceOnType
      aboveKeys={problem && <Note tone="danger">{problem}</Note>}
      primaryLabel={t('common.save')}
      onClose={onClose}
      liveLine={(text) => {
        const [typed, whole] = [padMoney(text), wholePrice(item, padMoney(text))];
        if (typed === whole) return null;
        return t(whole > 0 ? 'starterMenu.wholeTpl' : 'starterMenu.tooLow', { price: fmtIDR(whole) });
      }}
      onSubmit={(text) => {
        const price = wholePrice(item, padMoney(text));
        if (price > 0) void attempt(() => menu.changePrice(item, price).then(onClose));
      }}
    />
  );
}
