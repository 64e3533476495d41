/** In place, radix 2. */
export const transform = (real: Float64Array, imaginary: Float64Array): void => {
  const n = real.length;
  for (let i = 1, j = 0; i < n; i++) {
    let bit = n >> 1;
    for (; j & bit; bit >>= 1) j ^= bit;
    j ^= bit;
    if (i >= j) continue;
    [real[i], real[j]] = [real[j] ?? 0, real[i] ?? 0];
    [imaginary[i], imaginary[j]] = [imaginary[j] ?? 0, imaginary[i] ?? 0];
  }
  for (let size = 2; size <= n; size *= 2) {
    const half = size / 2;
    for (let k = 0; k < half; k++) {
      const cos = Math.cos((-2 * Math.PI * k) / size);
      const sin = Math.sin((-2 * Math.PI * k) / size);
      for (let i = k; i < n; i += size) {
        const j = i + half;
        const r = (real[j] ?? 0) * cos - (imaginary[j] ?? 0) * sin;
        const m = (real[j] ?? 0) * sin + (imaginary[j] ?? 0) * cos;
        real[j] = (real[i] ?? 0) - r;
        imaginary[j] = (imaginary[i] ?? 0) - m;
        real[i] = (real[i] ?? 0) + r;
        imaginary[i] = (imaginary[i] ?? 0) + m;
      }
    }
  }
};

/** Two real signals fit into one transform: one as its real, one as its imaginary part. */
export const convolve = (one: Float32Array, other: Float32Array): Float32Array => {
  const length = one.length + other.length - 1;
  const n = 2 ** Math.ceil(Math.log2(length));
  const real = new Float64Array(n);
  const imaginary = new Float64Array(n);
  real.set(one);
  imaginary.set(other);
  transform(real, imaginary);
  const r = new Float64Array(n);
  const m = new Float64Array(n);
  for (let i = 0; i < n; i++) {
    const j = (n - i) % n;
    const [a, b, c, d] = [real[i] ?? 0, imaginary[i] ?? 0, real[j] ?? 0, imaginary[j] ?? 0];
    const [oneR, oneM, otherR, otherM] = [(a + c) / 2, (b - d) / 2, (b + d) / 2, (c - a) / 2];
    r[i] = oneR * otherR - oneM * otherM;
    // Conjugated, so that the same transform leads back.
    m[i] = -(oneR * otherM + oneM * otherR);
  }
  transform(r, m);
  return Float32Array.from({ length }, (_, i) => (r[i] ?? 0) / n);
};
