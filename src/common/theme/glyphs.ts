/** Glyphs of the icon set, drawn as a mask over whatever fills their box. */

/** Style of a box that shows its background in the shape of a glyph; undefined for a text that can't be a glyph's name. */
export function glyphMask(name: string): { maskImage: string, webkitMaskImage: string } | undefined {
  if (!/^[a-z0-9-]+$/.test(name)) return undefined
  const image = `url("${import.meta.env.BASE_URL}glyphs/${name}.svg")`
  return { maskImage: image, webkitMaskImage: image }
}
