import { Linking } from 'react-native';
import { useT } from '../i18n/I18nProvider';

const NAMED = ['tokopedia', 'shopee', 'tiktokshop', 'lazada', 'blibli', 'fake'];

/** A marketplace that is newer than this till goes by its id. */
export function usePlatformName(): (platform: string) => string {
  const t = useT();
  return (platform) => (NAMED.includes(platform) ? t(`mkord.platform.${platform}`) : platform);
}

/** Where sellers answer their buyers. */
const SELLER_CENTERS: Partial<Record<string, string>> = {
  tokopedia: 'https://seller.tokopedia.com',
  shopee: 'https://seller.shopee.co.id',
  tiktokshop: 'https://seller-id.tiktok.com',
  lazada: 'https://sellercenter.lazada.co.id',
  blibli: 'https://seller.blibli.com',
};

/** Undefined where the marketplace has no such page. */
export function openSellerCenter(platform: string): (() => void) | undefined {
  const address = Object.hasOwn(SELLER_CENTERS, platform) ? SELLER_CENTERS[platform] : undefined;
  return address ? () => void Linking.openURL(address).catch(() => undefined) : undefined;
}
