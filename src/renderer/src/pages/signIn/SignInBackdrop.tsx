import { useState } from 'react';
import backdrop from '../../assets/signIn.webp';

/** The picture behind the sign-in form. It only appears once it has loaded completely, after the form. */
export function SignInBackdrop() {
  const [isLoaded, setIsLoaded] = useState(false);
  return (
    <img
      aria-hidden
      src={backdrop}
      alt=""
      decoding="async"
      draggable={false}
      onLoad={() => setIsLoaded(true)}
      className="pointer-events-none absolute inset-0 size-full object-cover transition-opacity duration-1000"
      style={{ opacity: isLoaded ? 1 : 0 }}
    />
  );
}
