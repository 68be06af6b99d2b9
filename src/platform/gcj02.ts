// Maps in China shift every place by some hundred metres (GCJ-02) from where satellites see it (WGS-84).

interface Place {
  longitude: number
  latitude: number
}

const SEMI_MAJOR = 6378245
const ECCENTRICITY = 0.006693421622965943
const { PI, sin, cos, sqrt, abs } = Math

const waves = (value: number) => (20 * sin(6 * value * PI) + 20 * sin(2 * value * PI)) * (2 / 3)

function northShift(x: number, y: number) {
  const long = (160 * sin((y / 12) * PI) + 320 * sin((y * PI) / 30)) * (2 / 3)
  const short = (20 * sin(y * PI) + 40 * sin((y / 3) * PI)) * (2 / 3)
  return -100 + 2 * x + 3 * y + 0.2 * y * y + 0.1 * x * y + 0.2 * sqrt(abs(x)) + waves(x) + short + long
}

function eastShift(x: number, y: number) {
  const long = (150 * sin((x / 12) * PI) + 300 * sin((x / 30) * PI)) * (2 / 3)
  const short = (20 * sin(x * PI) + 40 * sin((x / 3) * PI)) * (2 / 3)
  return 300 + x + 2 * y + 0.1 * x * x + 0.1 * x * y + 0.1 * sqrt(abs(x)) + waves(x) + short + long
}

/** Where a place that satellites see stands on the maps; abroad that is the same. */
export function toGcj02<Given extends Place>(place: Given): Given {
  const { longitude, latitude } = place
  if (longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271) return place
  const radians = (latitude / 180) * PI
  const magic = 1 - ECCENTRICITY * sin(radians) ** 2
  const north = (SEMI_MAJOR * (1 - ECCENTRICITY)) / (magic * sqrt(magic))
  const east = (SEMI_MAJOR / sqrt(magic)) * cos(radians)
  return {
    ...place,
    longitude: longitude + (eastShift(longitude - 105, latitude - 35) * 180) / (east * PI),
    latitude: latitude + (northShift(longitude - 105, latitude - 35) * 180) / (north * PI),
  }
}
