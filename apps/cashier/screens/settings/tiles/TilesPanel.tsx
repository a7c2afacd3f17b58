/*
 * Shows the settings for how products appear on this device, followed by the device's own cards.
 * TilesCard keeps no draft: every row takes a value and its setter from a tilePrefs hook and hands
 * both to the control, so there is no save step. The chosen layout also decides what the columns
 * and photos rows offer.
 */
import { View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { useIsPhone } from '../../../kit/phone/useIsPhone';
import { useNarrowSettings } from '../../../kit/settings/narrowSettings';
import { Segmented } from '../../../kit/settings/Segmented';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import {
  useHideSoldOut,
  useTileColumns,
  useTileLayout,
  useTilePhotos,
  useTilePrices,
  useTileSort,
  useTileStock,
} from '../../../till/menu/tilePrefs';
import { DeviceCards } from '../device/DeviceCards';

/**
 * Kept as text because each entry serves as both the id and the label of a segment.
 */
const FEW_COLUMNS = ['2', '3'] as const;
const SOME_COLUMNS = ['2', '3', '4'] as const;
const MANY_COLUMNS = ['2', '3', '4', '5'] as const;

export const TilesPanel = () => (
  <View style={{ gap: 16 }}>
    <TilesCard />
    <DeviceCards />
  </View>
);

/** What this device shows of everything that it sells. */
function TilesCard() {
  const t = useT();
  const isPhone = useIsPhone();
  // Matters only when the device isn't a phone, which is tested first: a phone offers 2 to 3
  // columns, narrow settings 2 to 4, anything else 2 to 5, with 'auto' in front of them all.
  const isNarrow = useNarrowSettings();
  // With 'list' the columns row goes away and the photos switch is disabled, but neither
  // preference is written, so both choices are back once 'card' is picked again.
  const [layout, setLayout] = useTileLayout();
  const [columns, setColumns] = useTileColumns();
  const [sort, setSort] = useTileSort();
  // Named for showing, though the setter takes the switch's new value and so also turns photos
  // off.
  const [photos, showPhotos] = useTilePhotos();
  const [prices, showPrices] = useTilePrices();
  const [stock, showStock] = useTileStock();
  // The other way round from the three above: on means that something is left out.
  const [hidesSoldOut, hideSoldOut] = useHideSoldOut();
  return (
    <SettingsCard icon={I.Grid} title={t('tiles.title')} desc={t('tiles.desc')}>
      <SettingsRow label={t('tiles.layout')} controlEnd>
        <Segmented
          options={[
            { id: 'card', label: t('tiles.card') },
            { id: 'list', label: t('tiles.list') },
          ]}
          value={layout}
          onChange={setLayout}
        />
      </SettingsRow>
      {layout === 'card' && (
        <SettingsRow label={t('tiles.columns')} desc={t('tiles.columnsDesc')} controlEnd>
          <Segmented
            options={[
              { id: 'auto', label: t('tiles.columnsAuto') },
              ...(isPhone ? FEW_COLUMNS : isNarrow ? SOME_COLUMNS : MANY_COLUMNS).map((id) => ({
                id,
                label: id,
              })),
            ]}
            value={columns}
            onChange={setColumns}
          />
        </SettingsRow>
      )}
      <SettingsRow label={t('tiles.sort')} controlEnd>
        <Segmented
          options={[
            { id: 'manual', label: t('tiles.manual') },
            { id: 'alpha', label: t('tiles.alpha') },
            { id: 'popular', label: t('kasir.bestSellers.chip') },
          ]}
          value={sort}
          onChange={setSort}
        />
      </SettingsRow>
      <ToggleRow
        label={t('tiles.photos')}
        value={photos}
        disabled={layout === 'list'}
        onChange={showPhotos}
      />
      <ToggleRow label={t('tiles.prices')} value={prices} onChange={showPrices} />
      <ToggleRow label={t('tiles.stock')} value={stock} onChange={showStock} />
      <ToggleRow
        label={t('tiles.hideSoldOut')}
        desc={t('tiles.hideSoldOutDesc')}
        value={hidesSoldOut}
        last
        onChange={hideSoldOut}
      />
    </SettingsCard>
  );
}
