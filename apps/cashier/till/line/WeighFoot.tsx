import { lineGross } from '@meradin/domain/bill/billLine';
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';

type Weighed = Omit<Parameters<typeof lineGross>[0], 'id'>;

/** Below the scale: says what is still to choose, or what the goods come to. */
export function WeighFoot(props: {
  /** The choice that nobody has made yet. */
  missing: { name_localized: Parameters<typeof pickLocalized>[0] } | undefined;
  /** Missing until it can be sold. */
  weighed: Weighed | undefined;
  isChange: boolean;
  onRemove: () => void;
  onConfirm: () => void;
}) {
  const t = useT();
  const locale = useLocale();
  const { missing, weighed, isChange } = props;
  return (
    <>
      {isChange && (
        <GhostButton tone="danger" icon={I.Trash} onPress={props.onRemove}>
          {t('lineEditor.remove')}
        </GhostButton>
      )}
      <PrimaryCta
        label={
          missing
            ? t('weigh.chooseTpl', { group: pickLocalized(missing.name_localized, locale, '') })
            : t(isChange ? 'common.save' : 'customization.add')
        }
        amount={weighed && lineGross({ id: '', ...weighed })}
        disabled={!weighed}
        onPress={props.onConfirm}
        style={{ flex: 1 }}
      />
    </>
  );
}
