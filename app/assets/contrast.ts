const brightness = (value: number) => {
  const part = value / 255;
  return part <= 0.04 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
};

/** A colour of the theme, as dark as it has to be for small white words on it. */
export function underWhite(color: string, shade = 1): string {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) =>
    Math.round(Number.parseInt(color.slice(at, at + 2), 16) * shade),
  );
  const luminance = 0.2126 * brightness(red) + 0.7152 * brightness(green) + 0.0722 * brightness(blue);
  const isReadable = 1.05 / (luminance + 0.05) >= 4.5;
  return isReadable ? `rgb(${red}, ${green}, ${blue})` : underWhite(color, shade - 0.04);
}
