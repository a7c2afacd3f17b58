import { Share } from 'react-native';

export const canShareText = (): boolean => true;

/** "cancelled": the person changed their mind. Rejects when the system can't. */
export async function shareText(message: string, title: string): Promise<'shared' | 'cancelled'> {
  const { action } = await Share.share({ message, title }, { dialogTitle: title });
  return action === Share.dismissedAction ? 'cancelled' : 'shared';
}
