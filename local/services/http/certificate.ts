/*
 * Keeps a self-signed certificate and its private key as two files in the data folder.
 * `loadCertificate` creates the pair when needed, then reads both files back, so the first start
 * and later ones take the same path. The certificate is built from the inside out with a small DER
 * encoder, because each value begins with the length of its finished contents.
 */
import { createPublicKey, generateKeyPairSync, randomBytes, sign } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

export interface Certificate {
  /**
   * The certificate's file. A process that is started with this path in NODE_EXTRA_CA_CERTS accepts the local
   * services' HTTPS addresses.
   */
  certificateFile: string;
  certificatePem: string;
  key: string;
}

/**
 * Encodes one value in DER, the binary format of certificates: a type byte, the length, then the contents.
 */
function encodeDer(type: number, ...contents: Uint8Array[]): Buffer {
  const content = Buffer.concat(contents);
  const size = content.length;
  // Below 128, the size is its own length byte. Otherwise a first byte tells how many size bytes
  // follow: 200 becomes 81 c8, and 300 becomes 82 01 2c. Two size bytes are the most, so contents
  // must stay under 65,536 bytes.
  const length = size < 128 ? [size] : size < 256 ? [0x81, size] : [0x82, size >> 8, size & 0xff];
  return Buffer.concat([Buffer.from([type, ...length]), content]);
}

const SEQUENCE = 0x30;
const SET = 0x31;
const OCTETS = 0x04;
const fromHex = (hex: string) => Buffer.from(hex, 'hex');
const encodeText = (type: number, value: string) => encodeDer(type, Buffer.from(value));
const encodeIdentifier = (hex: string) => encodeDer(0x06, fromHex(hex));

const ECDSA_WITH_SHA256 = encodeDer(SEQUENCE, encodeIdentifier('2a8648ce3d040302'));
const COMMON_NAME = encodeIdentifier('550403');
const ALTERNATIVE_NAMES = encodeIdentifier('551d11');
const BASIC_CONSTRAINTS = encodeIdentifier('551d13');
const TRUE = encodeDer(0x01, fromHex('ff'));

/**
 * Creates a self-signed certificate for `localhost` and 127.0.0.1. It can't be used to fake any other
 * address.
 */
function createCertificate(): { cert: string; key: string } {
  const { privateKey } = generateKeyPairSync('ec', { namedCurve: 'prime256v1' });
  const name = encodeDer(
    SEQUENCE,
    encodeDer(SET, encodeDer(SEQUENCE, COMMON_NAME, encodeText(0x0c, 'Zanderloop practice world'))),
  );
  const alternativeNames = encodeDer(
    SEQUENCE,
    encodeText(0x82, 'localhost'),
    encodeDer(0x87, Buffer.from([127, 0, 0, 1])),
  );
  // `name` appears twice, as issuer and as subject, because the certificate vouches for itself.
  // The serial number starts with 01 so that the random bytes can't make it negative or zero.
  const signedContent = encodeDer(
    SEQUENCE,
    encodeDer(0xa0, encodeDer(0x02, fromHex('02'))),
    encodeDer(0x02, Buffer.concat([fromHex('01'), randomBytes(15)])),
    ECDSA_WITH_SHA256,
    name,
    encodeDer(SEQUENCE, encodeText(0x17, '200101000000Z'), encodeText(0x17, '491231235959Z')),
    name,
    createPublicKey(privateKey).export({ type: 'spki', format: 'der' }),
    encodeDer(
      0xa3,
      encodeDer(
        SEQUENCE,
        encodeDer(SEQUENCE, ALTERNATIVE_NAMES, encodeDer(OCTETS, alternativeNames)),
        encodeDer(SEQUENCE, BASIC_CONSTRAINTS, TRUE, encodeDer(OCTETS, encodeDer(SEQUENCE, TRUE))),
      ),
    ),
  );
  // The leading 00 says that the bit string has no unused bits. The signature covers exactly these
  // bytes, so `signedContent` must go into the certificate unchanged.
  const signature = encodeDer(0x03, fromHex('00'), sign('sha256', signedContent, privateKey));
  const base64Lines = encodeDer(SEQUENCE, signedContent, ECDSA_WITH_SHA256, signature)
    .toString('base64')
    .replaceAll(/.{1,64}/g, '$&\n');
  return {
    cert: `-----BEGIN CERTIFICATE-----\n${base64Lines}-----END CERTIFICATE-----\n`,
    key: privateKey.export({ type: 'pkcs8', format: 'pem' }).toString(),
  };
}

/** Loads the certificate from the data folder. The first start creates it there. */
export function loadCertificate(dataDir: string): Certificate {
  const file = join(dataDir, 'certificate.pem');
  const keyFile = join(dataDir, 'certificate.key');
  // A key fits only the certificate made with it, so if either file is missing, both are replaced.
  if (!existsSync(file) || !existsSync(keyFile)) {
    const newCertificate = createCertificate();
    writeFileSync(keyFile, newCertificate.key, { mode: 0o600 });
    writeFileSync(file, newCertificate.cert);
  }
  return {
    certificateFile: file,
    certificatePem: readFileSync(file, 'utf8'),
    key: readFileSync(keyFile, 'utf8'),
  };
}
