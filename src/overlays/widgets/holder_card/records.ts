/** The best figure so far, and the run that holds it. */
export const records = () => {
  let best = 0;
  let holder: string | undefined;

  return {
    best: () => best,
    tell: () => ({ best, holder }),
    goOn(told: { best: number; holder: string | undefined }): void {
      ({ best, holder } = told);
    },
    /** What an event does to the record: nothing, raise its holder's own, or hand it to another run */
    take(run: string, figure: number): 'raised' | { beaten: number } | undefined {
      if (!(figure > best)) return undefined;
      const beaten = best;
      best = figure;
      if (run === holder) return 'raised';
      holder = run;
      return { beaten };
    },
  };
};
