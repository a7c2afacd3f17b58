import { createHmac, randomBytes, type ScryptOptions, scrypt, timingSafeEqual } from 'node:crypto';

/** Hashes passwords and PINs. `pepper` is a server secret that the data file doesn't hold. */
export class Hasher {
  constructor(
    private readonly pinKey: Buffer,
    /** Work per hash, a power of two. Tests use little. */
    private readonly cost = 2 ** 15,
  ) {}

  readonly password = {
    hash: (password: string) => this.hash(password),
    matches: (password: string, hash: string | undefined) => this.matches(password, hash),
  };

  readonly pin = {
    hash: (pin: string) => this.hash(this.peppered(pin)),
    matches: (pin: string, hash: string | undefined) => this.matches(this.peppered(pin), hash),
  };

  /** For long random secrets by which a row must be found: codes, and the keys of links. */
  findable(secret: string): string {
    return this.peppered(secret);
  }

  private peppered(secret: string): string {
    return createHmac('sha256', this.pinKey).update(secret).digest('base64');
  }

  private async hash(secret: string, cost = this.cost, salt = randomBytes(16)): Promise<string> {
    const options: ScryptOptions = { N: cost, r: 8, p: 1, maxmem: 256 * cost * 8 };
    const key = await new Promise<Buffer>((resolve, reject) => {
      scrypt(secret, salt, 32, options, (error, made) => (error ? reject(error) : resolve(made)));
    });
    return `scrypt:${cost}:${salt.toString('base64')}:${key.toString('base64')}`;
  }

  /** Works as long for someone who has no secret at all, so that the time tells nothing. */
  private async matches(secret: string, hash = ''): Promise<boolean> {
    const [, cost, salt] = hash.split(':');
    const again = await this.hash(
      secret,
      Number(cost) || undefined,
      salt ? Buffer.from(salt, 'base64') : undefined,
    );
    return again.length === hash.length && timingSafeEqual(Buffer.from(again), Buffer.from(hash));
  }
}
