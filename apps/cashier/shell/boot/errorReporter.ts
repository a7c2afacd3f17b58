import type { ComponentType } from 'react';
import { Platform } from 'react-native';
import { writeRequest } from '../../api/http/request';
import { secureUuidV4 } from '../../platform/random';
import { APP_VERSION } from '../update/appVersion';
import { crashGuard } from './crashGuard';
import { getScreen } from './screenKey';
import { scrub } from './scrub';
import { webReleaseTag } from './webReleaseTag';

const address = process.env.EXPO_PUBLIC_ERROR_REPORTS_URL ?? '';
let release = '';

/** Tells whoever runs Meradin what went wrong, when they gave an address for it. */
export const errorReporter = {
  init(): void {
    release =
      (Platform.OS === 'web' && webReleaseTag(globalThis.document)) ||
      `cashier-${Platform.OS}@${APP_VERSION}`;
  },

  wrapRoot: <P extends object>(Root: ComponentType<P>): ComponentType<P> =>
    crashGuard(Root, errorReporter.reportException),

  /** Gives the id under which the report can be found. */
  reportException(error: unknown): string {
    const { message, stack } = error instanceof Error ? error : new Error(String(error));
    return send('error', message, stack);
  },

  reportMessage: (text: string, { level }: { level: string }) => send(level, text),

  diagnosticsStatus: () =>
    address ? { active: true, reason: 'reporting' } : { active: false, reason: 'no address set' },
};

function send(level: string, message: string, stack = ''): string {
  const id = secureUuidV4();
  if (address) {
    const report = { id, level, message: scrub(message), stack: scrub(stack), release, screen: getScreen() };
    fetch(address, writeRequest('POST', { ...report, at: new Date().toISOString() })).catch(() => undefined);
  }
  return id;
}
