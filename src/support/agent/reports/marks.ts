type Rated = { id: number; promedio: number | null }

/** In a ranking that begins with the best: the first and the last who have a rating at all. */
export function marksOf(ranking: readonly Rated[]): { best?: number; worst?: number } {
  const rated = ranking.filter(({ promedio }) => promedio)
  return { best: rated[0]?.id, worst: rated.length > 1 ? rated.at(-1)?.id : undefined }
}
