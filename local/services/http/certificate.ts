import { createPublicKey, generateKeyPairSync, randomBytes, sign } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

export interface Certificate {
  /** For NODE_EXTRA_CA_CERTS: whoever is started with it trusts this world. */
  file: string;
  cert: string;
  key: string;
}

/** One value as certificates hold it: its kind, its length, its content. */
function der(kind: number, ...parts: Uint8Array[]): Buffer {
  const content = Buffer.concat(parts);
  const size = content.length;
  const length = size < 128 ? [size] : size < 256 ? [0x81, size] : [0x82, size >> 8, size & 0xff];
  return Buffer.concat([Buffer.from([kind, ...length]), content]);
}

const SEQUENCE = 0x30;
const SET = 0x31;
const OCTETS = 0x04;
const bytes = (hex: string) => Buffer.from(hex, 'hex');
const text = (kind: number, value: string) => der(kind, Buffer.from(value));
const identifier = (hex: string) => der(0x06, bytes(hex));

const ECDSA_WITH_SHA256 = der(SEQUENCE, identifier('2a8648ce3d040302'));
const COMMON_NAME = identifier('550403');
const ALTERNATIVE_NAMES = identifier('551d11');
const BASIC_CONSTRAINTS = identifier('551d13');
const TRUE = der(0x01, bytes('ff'));

/** Signed by itself, for this machine's own addresses only; whoever trusts it trusts nobody else by it. */
function createCertificate(): { cert: string; key: string } {
  const { privateKey } = generateKeyPairSync('ec', { namedCurve: 'prime256v1' });
  const name = der(SEQUENCE, der(SET, der(SEQUENCE, COMMON_NAME, text(0x0c, 'Zanderloop practice world'))));
  const names = der(SEQUENCE, text(0x82, 'localhost'), der(0x87, Buffer.from([127, 0, 0, 1])));
  const content = der(
    SEQUENCE,
    der(0xa0, der(0x02, bytes('02'))),
    der(0x02, Buffer.concat([bytes('01'), randomBytes(15)])),
    ECDSA_WITH_SHA256,
    name,
    der(SEQUENCE, text(0x17, '200101000000Z'), text(0x17, '491231235959Z')),
    name,
    createPublicKey(privateKey).export({ type: 'spki', format: 'der' }),
    der(
      0xa3,
      der(
        SEQUENCE,
        der(SEQUENCE, ALTERNATIVE_NAMES, der(OCTETS, names)),
        der(SEQUENCE, BASIC_CONSTRAINTS, TRUE, der(OCTETS, der(SEQUENCE, TRUE))),
      ),
    ),
  );
  const signature = der(0x03, bytes('00'), sign('sha256', content, privateKey));
  const lines = der(SEQUENCE, content, ECDSA_WITH_SHA256, signature)
    .toString('base64')
    .replaceAll(/.{1,64}/g, '$&\n');
  return {
    cert: `-----BEGIN CERTIFICATE-----\n${lines}-----END CERTIFICATE-----\n`,
    key: privateKey.export({ type: 'pkcs8', format: 'pem' }).toString(),
  };
}

/** The world's own certificate, made at its first start and kept in its data folder. */
export function openCertificate(dataDir: string): Certificate {
  const file = join(dataDir, 'certificate.pem');
  const keyFile = join(dataDir, 'certificate.key');
  if (!existsSync(file) || !existsSync(keyFile)) {
    const made = createCertificate();
    writeFileSync(keyFile, made.key, { mode: 0o600 });
    writeFileSync(file, made.cert);
  }
  return { file, cert: readFileSync(file, 'utf8'), key: readFileSync(keyFile, 'utf8') };
}
