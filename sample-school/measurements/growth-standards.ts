/** How children of a healthy population are spread: the middle, and one deviation from it. */
interface Spread {
  median: number;
  deviation: number;
}

/**
 * Ages in months; the charts include both ends.
 */
const YOUNGEST = 24;
const OLDEST = 72;

/**
 * Centred on 48 months, where the median is 103 cm. At 60 months it is 103 + 7.128 - 0.432, about
 * 109.7 cm. The deviation is a fixed share of the median, so the curves spread with age.
 */
export function heightAt(months: number): Spread {
  const fromFour = months - 48;
  const median = 103 + 0.594 * fromFour - 0.003 * fromFour ** 2;
  return { median, deviation: median * 0.041 };
}

export function weightAt(months: number): Spread {
  const median = 16.2 + 0.175 * (months - 48);
  return { median, deviation: median * 0.12 };
}

/**
 * Weight by height in centimetres, whatever the age: 100 cm gives 15.5 kg with a deviation of
 * 1.395 kg.
 */
export function weightFor(height: number): Spread {
  const median = 15.5 * (height / 100) ** 2;
  return { median, deviation: median * 0.09 };
}

const bmiAt = (): Spread => ({ median: 15.4, deviation: 1.25 });

/** The kinds of charts by age, as requests number them. */
export const ageStandards: Record<string, () => object[]> = {
  0: () => curve(heightAt, YOUNGEST, OLDEST),
  1: () => curve(weightAt, YOUNGEST, OLDEST),
  4: () => curve(bmiAt, YOUNGEST, OLDEST),
};

export const heightStandard = () => curve(weightFor, 65, 120);

function curve(at: (x: number) => Spread, first: number, last: number) {
  // Both ends count, so 24 to 72 gives 49 points.
  return Array.from({ length: last - first + 1 }, (_, i) => {
    const { median, deviation } = at(first + i);
    // The text from toFixed is turned back into a number, so that JSON carries numbers.
    const away = (deviations: number) => Number((median + deviations * deviation).toFixed(2));
    return {
      XAxis: first + i,
      Type: 0,
      Median: away(0),
      ...{ N1SD: away(1), N2SD: away(2), N3SD: away(3) },
      ...{ Minus1SD: away(-1), Minus2SD: away(-2), Minus3SD: away(-3) },
    };
  });
}
