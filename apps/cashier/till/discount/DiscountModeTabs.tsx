import type { DiscountMode } from '@meradin/domain/promo/discountReason';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';

/** Whether rupiah are typed, or percent. */
export const DiscountModeTabs = (props: { value: DiscountMode; onChange: (mode: DiscountMode) => void }) => (
  <SegmentedTabs
    fullWidth
    segments={[
      { id: 'nominal', label: 'Rp' },
      { id: 'percent', label: '%' },
    ]}
    {...props}
  />
);
