import { secureRandomString } from '../../platform/random';

let made: string | null = null;

/** Names this run of the program to the server, which then doesn't tell it about what it did itself. */
export function streamClientId(): string {
  made ??= `c${secureRandomString(20, 'abcdefghijklmnopqrstuvwxyz0123456789')}`;
  return made;
}
