/**
 * The fast Fourier transform (radix 2). It replaces the values in both lists, whose length must be a power of
 * two.
 */
export const fourierTransform = (real: Float64Array, imaginary: Float64Array): void => {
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
        const turnedReal = (real[j] ?? 0) * cos - (imaginary[j] ?? 0) * sin;
        const turnedImaginary = (real[j] ?? 0) * sin + (imaginary[j] ?? 0) * cos;
        real[j] = (real[i] ?? 0) - turnedReal;
        imaginary[j] = (imaginary[i] ?? 0) - turnedImaginary;
        real[i] = (real[i] ?? 0) + turnedReal;
        imaginary[i] = (imaginary[i] ?? 0) + turnedImaginary;
      }
    }
  }
};

/**
 * Convolves two signals. One transform is enough for both, because they are real numbers: one signal is
 * passed as the real part, the other as the imaginary part.
 */
export const convolve = (first: Float32Array, second: Float32Array): Float32Array => {
  const length = first.length + second.length - 1;
  const n = 2 ** Math.ceil(Math.log2(length));
  const real = new Float64Array(n);
  const imaginary = new Float64Array(n);
  real.set(first);
  imaginary.set(second);
  fourierTransform(real, imaginary);
  const productReal = new Float64Array(n);
  const productImaginary = new Float64Array(n);
  for (let i = 0; i < n; i++) {
    const j = (n - i) % n;
    const [a, b, c, d] = [real[i] ?? 0, imaginary[i] ?? 0, real[j] ?? 0, imaginary[j] ?? 0];
    const [firstReal, firstImaginary, secondReal, secondImaginary] = [
      (a + c) / 2,
      (b - d) / 2,
      (b + d) / 2,
      (c - a) / 2,
    ];
    productReal[i] = firstReal * secondReal - firstImaginary * secondImaginary;
    // Store the complex conjugate of the product: so `fourierTransform` can also compute the inverse
    // transform.
    productImaginary[i] = -(firstReal * secondImaginary + firstImaginary * secondReal);
  }
  fourierTransform(productReal, productImaginary);
  return Float32Array.from({ length }, (_, i) => (productReal[i] ?? 0) / n);
};
